namespace Corvel.Engine;

/// <summary>
/// The transform of a canvas object: a rectangle that hangs at its parent's by anchors. Writing one value keeps the others. The
/// local position is the pivot's, measured from the parent's pivot.
/// </summary>
public class WidgetRect : Transform, IAnchored, Documents.IRectPlace
{
    static readonly Vector2 Middle = new(0.5f, 0.5f);

    Vector2 anchorMin = Middle;
    Vector2 anchorMax = Middle;
    Vector2 pivot = Middle;
    Vector2 sizeDelta = new(100, 100);
    Vector2 size = new(100, 100);
    Vector2 anchor;

    /// <summary>Shares of the parent's rectangle.</summary>
    [Authored]
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            anchorMin = value;
            Hang(true);
        }
    }

    [Authored]
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            anchorMax = value;
            Hang(true);
        }
    }

    /// <summary>The point that turns, scales and is placed, as shares of its own size.</summary>
    [Authored]
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot.Equals(value))
                return;
            pivot = value;
            Hang(true);
            HangChildren();
        }
    }

    /// <summary>How much larger it is than the room between its anchors.</summary>
    [Authored]
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            sizeDelta = value;
            Hang(true);
        }
    }

    /// <summary>Place of the pivot, measured from the anchors.</summary>
    [Authored]
    public Vector3 AnchoredPosition
    {
        get => new(LocalPosition.X - anchor.X, LocalPosition.Y - anchor.Y, LocalPosition.Z);
        set => LocalPosition = new Vector3(anchor.X + value.X, anchor.Y + value.Y, value.Z);
    }

    Vector2 Anchored
    {
        get => (Vector2)AnchoredPosition;
        set => AnchoredPosition = new Vector3(value.X, value.Y, LocalPosition.Z);
    }

    /// <summary>Lower left corner, measured from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => Anchored - sizeDelta * pivot;
        set
        {
            var by = value - OffsetMin;
            SizeDelta -= by;
            Anchored += by * (Vector2.One - pivot);
        }
    }

    /// <summary>Upper right corner, measured from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => Anchored + sizeDelta * (Vector2.One - pivot);
        set
        {
            var by = value - OffsetMax;
            SizeDelta += by;
            Anchored += by * pivot;
        }
    }

    public Vector2 Size => size;

    /// <summary>In its own space: the pivot is the origin.</summary>
    public Area Rect => new(-size.X * pivot.X, -size.Y * pivot.Y, size.X, size.Y);

    /// <summary>Sets the width (axis 0) or the height (axis 1); the anchors stay.</summary>
    public void SetSize(int axis, float length)
    {
        var room = (Above?.size ?? default) * (anchorMax - anchorMin);
        SizeDelta = axis == 0 ? new Vector2(length - room.X, sizeDelta.Y) : new Vector2(sizeDelta.X, length - room.Y);
    }

    /// <summary>Bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var r = Rect;
        corners[0] = ToWorld(new Vector3(r.X, r.Y));
        corners[1] = ToWorld(new Vector3(r.X, r.MaxY));
        corners[2] = ToWorld(new Vector3(r.MaxX, r.MaxY));
        corners[3] = ToWorld(new Vector3(r.MaxX, r.Y));
    }

    WidgetRect? Above => owner?.Parent?.transform as WidgetRect;

    internal override void Rehome(bool keepPlace) => Hang(!keepPlace);

    /// <summary>Size and anchors follow the parent's rectangle; the rectangle follows its anchors or stays where it is.</summary>
    void Hang(bool follows)
    {
        var next = sizeDelta;
        var point = Vector2.Zero;
        if (Above is { } above)
        {
            next += above.size * (anchorMax - anchorMin);
            point = above.size * (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot);
        }
        var by = point - anchor;
        anchor = point;
        if (follows && (by.X != 0 || by.Y != 0))
            LocalPosition += new Vector3(by.X, by.Y);
        if (next.Equals(size))
            return;
        size = next;
        HangChildren();
        TellSize();
    }

    void HangChildren()
    {
        var children = owner.children;
        for (int i = 0; i < children.Count; i++)
            (children[i].transform as WidgetRect)?.Hang(true);
    }

    void TellSize()
    {
        Layout.Mark(this);
        if (!owner.ActiveInScene)
            return;
        var components = owner.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i].Woken)
                Guarded.Call(components[i], static c => c.OnRectChanged());
    }

    void Documents.IRectPlace.ReadPlace(string? anchors, string? pivot, string? size, string? at)
    {
        Span<float> f = stackalloc float[4];
        if (Numbers(anchors, f, 4))
        {
            AnchorMin = new Vector2(f[0], f[1]);
            AnchorMax = new Vector2(f[2], f[3]);
        }
        if (Numbers(pivot, f, 2))
            Pivot = new Vector2(f[0], f[1]);
        if (Numbers(size, f, 2))
            SizeDelta = new Vector2(f[0], f[1]);
        f.Clear();
        if (Numbers(at, f, 2))
            AnchoredPosition = new Vector3(f[0], f[1], f[2]);
    }

    bool Numbers(string? text, Span<float> into, int least)
    {
        if (text is null)
            return false;
        if (FieldValue.TryFloats(text, into, out int n) && n >= least)
            return true;
        Log.Error($"'{text}' is no place on a canvas", this);
        return false;
    }
}
