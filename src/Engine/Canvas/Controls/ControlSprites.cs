namespace Corvel.Engine;

/// <summary>The looks of a control. Where one is missing, the image keeps its own sprite.</summary>
[Authored]
public sealed class ControlSprites
{
    public Sprite? Highlighted;
    public Sprite? Pressed;
    public Sprite? Selected;
    public Sprite? Disabled;

    internal Sprite? Of(ControlState state) =>
        state switch
        {
            ControlState.Highlighted => Highlighted,
            ControlState.Pressed => Pressed,
            ControlState.Selected => Selected,
            ControlState.Disabled => Disabled,
            _ => null,
        };
}
