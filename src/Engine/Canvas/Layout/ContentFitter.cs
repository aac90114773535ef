namespace Corvel.Engine;

/// <summary>Its rectangle is as large as its content asks.</summary>
public sealed class ContentFitter : LayoutPart
{
    public Fit Across;
    public Fit Down;

    internal override void Place(int axis)
    {
        var fit = axis == 0 ? Across : Down;
        if (fit != Fit.Free)
            Rect.SetSize(axis, fit == Fit.Smallest ? Layout.Smallest(Rect, axis) : Layout.Preferred(Rect, axis));
    }
}
