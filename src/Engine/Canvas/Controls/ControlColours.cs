/*
 * Holds a tint for each state of a control and a fade time; `Of` picks the tint by state and
 * multiplies it by `Factor`.
 */
namespace Corvel.Engine;

[Authored]
public sealed class ControlColours
{
    public Color Normal = Color.White;
    public Color Highlighted = new(0.96f, 0.96f, 0.96f, 1);
    public Color Pressed = new(0.78f, 0.78f, 0.78f, 1);
    public Color Selected = new(0.96f, 0.96f, 0.96f, 1);
    public Color Disabled = new(0.78f, 0.78f, 0.78f, 0.5f);
    public float Factor = 1;
    public float Seconds = 0.1f;

    public ControlColours Copy() => (ControlColours)MemberwiseClone();

    /// <summary>
    /// Normal has no arm of its own: it takes the default one, as would a value that is not listed.
    /// </summary>
    internal Color Of(ControlState state) =>
        (
            state switch
            {
                ControlState.Highlighted => Highlighted,
                ControlState.Pressed => Pressed,
                ControlState.Selected => Selected,
                ControlState.Disabled => Disabled,
                _ => Normal,
            }
        ) * Factor;
}
