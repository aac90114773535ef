/*
 * Carries views and actions as one value; copies share both dictionaries.
 */
namespace Corvel.Flow;

public readonly record struct FlowManagerXMLData(Dictionary<string, ViewNode> Views, Dictionary<string, ActionNode> FlowActions);
