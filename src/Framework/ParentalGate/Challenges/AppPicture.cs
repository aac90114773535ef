/*
 * Reads the picture, mask and message delay of another game from the gate's parameters and draws
 * them on the gate's screen.
 */
using Corvel.Extensions;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>What a gate in front of another game shows of it.</summary>
readonly struct AppPicture(Dictionary<string, object?>? parameters)
{
    public readonly Texture? Image = parameters?.GetOrNull<Texture>("IMAGE_SHAPE_GATE");
    public readonly Texture? Mask = parameters?.GetOrNull<Texture>("MASK_SHAPE_GATE");
    /// <summary>
    /// Only a boxed float counts; an int falls back to the gate's own delay.
    /// </summary>
    public readonly float MessageDelay =
        parameters?.GetValueOrDefault("MESSAGE_DISPLAY_DELAY_DURATION") as float? ?? AgeGateChallenge.GateDelay;

    public void ShowOn(AgeGateViewUi screen, CUIImage? place)
    {
        // The backgrounds go even if there is no picture to show.
        screen.TitleBackground.Live?.Enabled = false;
        screen.TopSectionBackground.Live?.Enabled = false;
        if (place == null || Image == null)
            return;
        // The textures go on a new material, so the one that the place had keeps its own.
        var material = place.Material is { } own ? new Material(own) : new Material();
        material.SetTexture("_MainTex", Image);
        if (Mask != null)
            material.SetTexture("_SrcTex", Mask);
        place.Material = material;
        place.Owner.Active = true;
    }
}
