/*
 * Find gathers one readable sentence for each thing that looks wrong once touches are over, in a
 * set, so that equal findings appear once. It first makes sure that the flow is idle with a single
 * view that holds a step. Then it checks shared flags, music, looping sounds and particles, and
 * passes the step's items and the places of opened trays to the two LookAt methods.
 */
using System.Runtime.CompilerServices;
using Corvel.Audio;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;

/// <summary>What touches have left behind that are long over: things out of shape, sounds and locks without an end.</summary>
static class Leftovers
{
    const float LeastChange = 0.01f;

    /// <summary>More is meant so: dough that still has to rise is flat.</summary>
    const float MostChange = 0.3f;

    /// <summary>
    /// Reaches a field by its exact name without reflection calls; if the field is renamed, this
    /// still compiles and throws at run time.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_registeredItems")]
    static extern ref List<RecipeItem> ThingsOf(StepItemPositionner positionner);

    /// <summary>Looks only where a child cooks and nothing lies over the step.</summary>
    public static HashSet<string> Find()
    {
        HashSet<string> found = [];
        // An empty set can therefore also mean that nothing was looked at.
        if (FlowManager.Instance is not { IsBusy: false, Stack: [var view] } || view.Get<StepItemPositionner>() is not { } positionner)
            return found;
        if (DraggableItemContainer.m_ThreadableActive)
            found.Add("something is out of the tray");
        if (CustomIcingCanvas.DisableUI)
            found.Add("the buttons are away");
        var audio = AudioManager.Instance!;
        if (!audio.IsPlayingMusic)
            found.Add("there is no music");
        foreach (var sound in audio.LoopingSFXs.Values)
            if (sound.LoopAudioSource.IsPlaying)
                found.Add($"{sound.Tag} is heard");
        foreach (var particles in SceneObject.FindAll<Particles>())
            if (particles is { IsPaused: true, Count: > 0 })
                found.Add($"{particles.Name} stands still");
        foreach (var thing in ThingsOf(positionner))
            if (thing is { IsDestroyed: false, Owner.ActiveInScene: true })
                LookAt(thing, found);
        foreach (var tray in SceneObject.FindAll<BakingTrayController>())
            if (tray is { TrayState: BakingTrayController.eState.OPENED, TrayDataController.m_ScrollItemController: { } strip })
                foreach (var place in strip.ItemContainers)
                    LookAt(place, found);
        return found;
    }

    static void LookAt(RecipeItem thing, HashSet<string> found)
    {
        var (size, usual) = (thing.Transform.LocalScale, thing.m_DisplayScale);
        // Compares proportions, not size. With a usual scale of 1 by 1, 1.1 by 1.1 gives 0 and
        // passes, while 1.2 by 1 gives 0.2 and is named.
        if (MathF.Abs(size.X * usual.Y / (size.Y * usual.X) - 1) is > LeastChange and < MostChange)
            found.Add($"{thing.Name} is out of shape: {size.X:0.00} {size.Y:0.00}");
    }

    static void LookAt(SceneObject place, HashSet<string> found)
    {
        if (place.Get<ItemSelectedHover>() is null && MathF.Abs(place.Transform.LocalScale.X - 1) > LeastChange)
            found.Add($"{place.Name} in the tray has the size {place.Transform.LocalScale.X:0.00}");
        // A thing that exists but hangs under another parent also leaves its place empty.
        if (place.Get<ItemContainer>()?.Item is not { IsDestroyed: false } thing || thing.Parent != place)
            found.Add($"{place.Name} in the tray is empty");
    }
}
