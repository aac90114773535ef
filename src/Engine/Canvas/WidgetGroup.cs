namespace Corvel.Engine;

/// <summary>Settings that hold for all widgets below it.</summary>
public sealed class WidgetGroup : Component
{
    bool interactable = true;

    public float Opacity = 1;

    [Authored]
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            if (!IsRunning)
                return;
            using var lease = Pooled<WidgetControl>.Borrow(out var below);
            Owner.GetAllInChildren(below);
            foreach (var control in below)
                control.Refresh(false);
        }
    }

    /// <summary>When off, fingers reach what lies behind.</summary>
    public bool BlocksRays = true;
}
