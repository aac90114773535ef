namespace Corvel.Engine;

/// <summary>A place measured from an anchor in the parent's rectangle.</summary>
public interface IAnchored
{
    Vector3 AnchoredPosition { get; set; }
}
