/*
 * Pairs a path with the name of the prefab that SampleView loads.
 */
namespace Corvel.AssetDelivery.Views;

public readonly record struct PackInfo(string EditorPath, string PrefabName);
