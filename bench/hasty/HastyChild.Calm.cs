/*
 * Plays a finished step again without hurry and tells where the hasty result was otherwise. The
 * main loop calls CompareWithCalm once a step is behind it. Compare takes the hasty Outcome with
 * Look, then DoesAgain goes back, repeats the recorded deeds through Chooses and Touches, and
 * looks again from the following step. If the two differ, the deeds are repeated once more in
 * another order, and a difference is reported only where both calm rounds agree. While this runs,
 * isCalm keeps Frame from judging fingers.
 */
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;

/// <summary>It goes back and does the same once more, but waits each time until all is at rest. The dish should be the same then.</summary>
sealed partial class HastyChild
{
    /// <summary>What has come of a step.</summary>
    sealed record Outcome(string? Framed, SortedDictionary<string, string> Facts, Sight? Sight)
    {
        public IEnumerable<(string What, string How)> Compare(Outcome calm)
        {
            if (Framed != calm.Framed)
                yield return ("framed in the tray", $"{Framed ?? "nothing"}, not {calm.Framed ?? "nothing"}");
            // Both sets of names are walked, so a fact that only one side has is told too: an item
            // counted 2 in the hurry and missing calmly gives "2, not nothing".
            foreach (string name in Facts.Keys.Union(calm.Facts.Keys))
                if (Facts.GetValueOrDefault(name) is var mine && calm.Facts.GetValueOrDefault(name) is var other && mine != other)
                    yield return (name, $"{mine ?? "nothing"}, not {other ?? "nothing"}");
            if (Sight is null || calm.Sight is null)
                yield break;
            foreach (var (path, how) in calm.Sight.Compare(Sight))
                if (!Array.Exists(s_beside, path.Contains))
                    yield return (string.Join('/', path.Split('/')[^2..]), how);
        }
    }

    /// <summary>Parts of names of what is not the dish, or is lost on the way back from the finished dish, which no child goes.</summary>
    static readonly string[] s_beside = ["Tray/", "Yuzette/", "/Frost"];

    /// <summary>
    /// HastyFindings has this same text in its list of what is meant; if the two part, those
    /// entries no longer match.
    /// </summary>
    const string Dish = "the dish";
    const int MostTold = 4;
    const float Rest = 2;
    const float LongestRest = 10;
    const float LongestLeave = 10;

    static long lastCalmFinger = 1_000_000; // scripts count their own

    readonly Deeds deeds = new();
    bool isCalm;

    Outcome Look(RecipeStep step)
    {
        SortedDictionary<string, string> facts = [];
        foreach (var (item, amount) in step.AddedItems)
            facts["item " + item] = step is RevealingRecipeStep ? "there" : $"{amount}"; // it counts strokes
        foreach (var (item, amount) in (step as IngredientCuttingRecipeStep)?.AddedIngredients ?? [])
            facts["ingredient " + item] = $"{amount.Quantity}";
        // An ingredient at zero is left out, so none left and never there compare as the same.
        foreach (var (item, amount) in RecipeManager.Instance.CurrentRecipeIngredients.Where(i => i.Value.Quantity > 0))
            facts["of the recipe " + item] = $"{amount.Quantity}";
        RecipeManager.Instance.SaveItemsToDisk();
        foreach (var same in RecipeManager.GetItemsFromStep(dish.ToUpperInvariant(), step.StepNickName).GroupBy(item => item))
            facts["saved " + same.Key] = $"{same.Count()}";
        host.Seconds(Rest);
        return new Outcome(deeds.Framed, facts, deeds.GoOnInNext ? null : Sight.See(host));
    }

    /// <summary>Cutting is left out: where a knife comes down depends on all that was cut before. False where the child has lost its way.</summary>
    bool CompareWithCalm(List<ScriptLine> part, RecipeStep step)
    {
        // Frame still lets the deeds watch, but returns before it takes up grips or looks for
        // exchanges, so calm touches add no findings of their own.
        isCalm = true;
        bool isHere = Compare(part, step);
        isCalm = false;
        return isHere;
    }

    bool Compare(List<ScriptLine> part, RecipeStep step)
    {
        // True here means only that the child can go on, not that anything was compared. The
        // following step is kept, since a calm round counts only if it ends there too.
        if (!deeds.HasChoice || step is IngredientCuttingRecipeStep || !Arrives() || StepNow() is not { } following)
            return true;
        findings.Count(step.StepName, Dish);
        var hasty = Look(step);
        var rest = part.FindAll(l => !l.UsesShelf); // of a thing that was only pushed a little
        // The deeds and the diary are copied now, because the calm rounds begin the deeds anew and
        // write on in the diary.
        Deeds.Deed[] done = [.. deeds.All];
        List<string> script = [.. diary, .. done.Select(deed => $"# calmly: {deed}")];
        if (DoesAgain(rest, step, following, done.OrderBy(deed => deed.Began)) is not { } calm)
            return StepNow() == following || GetsOn(part, step);
        var differences = hasty.Compare(calm).ToList();
        if (differences.Count == 0)
            return true;
        // The first round went by when deeds began, this one by when they ended. If A lasts from 1
        // to 5 and B from 2 to 3, the rounds do A, B and then B, A. What depends on that order
        // differs between them and cannot be blamed on the hurry.
        if (DoesAgain(rest, step, following, done.OrderBy(deed => deed.Ended)) is not { } again)
            return StepNow() == following || GetsOn(part, step);
        var uncertain = calm.Compare(again).Select(d => d.What).ToHashSet();
        differences.RemoveAll(d => uncertain.Contains(d.What));
        if (differences.Count == 0)
            return true;
        string told = string.Join(", ", differences.Take(MostTold).Select(d => $"{d.What}: {d.How}"));
        findings.Add("otherwise", step.StepName, Dish, Where(step), $"{told}; {Again}", script);
        return true;
    }

    /// <summary>Nothing where the same leads elsewhere.</summary>
    Outcome? DoesAgain(List<ScriptLine> rest, RecipeStep step, RecipeStep following, IEnumerable<Deeds.Deed> done)
    {
        if (!following.ShowPausePanel() || following is LunchBoxFoodTransferRecipeStep)
            RecipeManager.Instance.GoToPreviousStep(); // no child can
        else if (!PressesBack())
            return null;
        // This waits through the host, not through its own Until, so the way back leaves no wait
        // in the diary.
        if (!host.Until(() => StepNow() == step, LongestLeave) || !Arrives())
            return null;
        deeds.Begin(step);
        foreach (var deed in done)
        {
            Rests();
            // If an earlier deed has already ended the step, the others are passed over and that
            // is no failure; the check after the loop decides whether it ended in the right place.
            if (StepNow() == step && !(deed is Deeds.Choice choice ? Chooses(choice) : Touches((Deeds.Touch)deed)))
                return null;
        }
        Rests();
        if (StepNow() == step)
            Does(new ScriptLine("touch Next/Button"));
        if ((Until(() => StepNow() != step, Rest) || GetsOn(rest, step)) && StepNow() == following && Arrives())
            return Look(step);
        return null;
    }

    void Rests()
    {
        Until(() => TouchManager.Instance.IsHandlingTouches && !FlowManager.Instance.IsBusy, LongestRest);
        // The condition never holds, so this lets the full two seconds go by, 120 frames, even
        // when the wait above ran out.
        Until(() => false, Rest);
    }

    bool Chooses(Deeds.Choice choice)
    {
        SceneObject? place = null;
        bool IsThere()
        {
            foreach (var container in SceneObject.FindAll<ItemContainer>())
                if (container.ItemID == choice.Item && IsFree(container.Owner))
                    place = container.Owner;
            return place is not null;
        }
        if (!Until(IsThere, Rest))
        {
            // A thing that no tray shows within two seconds is brought up by snapping the trays to
            // it, and is then given longer to become free.
            foreach (var tray in SceneObject.FindAll<BakingTrayController>())
                tray.SnapTo(choice.Item);
            if (!Until(IsThere, LongestRest))
                return false;
        }
        string at = Reach.Text(TouchScript.PlaceOf(place!)!.Value);
        Does(new ScriptLine(choice.LetGoAt is { } goal ? $"drag {at} to {Reach.Text(goal)} in 0.5" : $"touch {at}"));
        return true;
    }

    static bool IsFree(SceneObject thing) => FreeThing.FindAll().Exists(free => free.Owner == thing);

    /// <summary>Its finger goes as it did, but comes down on the thing where that is now.</summary>
    bool Touches(Deeds.Touch touch)
    {
        Vector2? place = null;
        if (!Until(() => (place = FindPlace(touch.Thing)) is not null, LongestRest))
            return false;
        // How far the thing has moved since the first time. The shift fades along the way: with 40
        // to the right and five points, the finger is off by 40, 32, 24, 16 and 8, and is then
        // lifted exactly where it was before.
        var aside = place!.Value - touch.Place;
        long finger = ++lastCalmFinger;
        Inputs.ReportDown(finger, touch.Way[0] + aside);
        for (int i = 1; i < touch.Way.Count; i++)
        {
            Frame();
            Inputs.ReportMove(finger, touch.Way[i] + aside * (1 - i / (float)touch.Way.Count));
        }
        Frame();
        Inputs.ReportUp(finger, touch.Way[^1]);
        Frame();
        return true;
    }

    /// <summary>
    /// The thing is sought by its path among the live owners with an enabled handler, and the first
    /// match counts. Null makes Touches wait on.
    /// </summary>
    static Vector2? FindPlace(string thing)
    {
        foreach (var (owner, handler) in TouchManager.Instance.Owners)
            if (owner is { IsDestroyed: false, ActiveInScene: true } && handler.IsEnabled && Deeds.PathOf(owner) == thing)
                return TouchScript.PlaceOf(owner);
        return null;
    }
}
