namespace Corvel.Rendering;

/// <summary>Stands in documents only for those who edit them.</summary>
public class EditorOnly : Component
{
    protected override void OnWake() => DestroyNow(Owner);
}
