/*
 * Plays the lunch that follows a dish, with up to three touch scripts at work at once. HasLunch
 * packs the box if need be, waits for the school yard, and then in each frame may start a bite,
 * moves the hands on and lets Meal judge what happened. Bites picks the gesture. Faults, and a
 * lunch that does not end in time, go to the findings with the diary as their script.
 */
using System.Globalization;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;

/// <summary>At lunch it bites while it bites, with two fingers, and pulls where others tap. Only what is eaten goes.</summary>
sealed partial class HastyChild
{
    /// <summary>
    /// Play also cuts the dish's script off at this view, so lunch is played only from here.
    /// </summary>
    const string School = "SCHOOL_YARD";
    const string FinishedDish = "REVEAL_PAYOFF";
    const string Lunch = "Lunch";
    const float LongestWay = 60;
    const float LongestLunch = 90;
    const float BetweenBites = 0.4f;
    const int MostHands = 3;

    /// <summary>From the finished dish, or from the box that is packed, to the end of lunch.</summary>
    void HasLunch()
    {
        host.Until(() => StepNow() is not { } step || !step.ShowPausePanel(), LongestEnd);
        if (FlowManager.Instance.CurrentView?.Key == FinishedDish)
            Does("play tests/Play/lunchbox/pack.touches");
        if (
            !host.Until(
                () => FlowManager.Instance is { IsBusy: false, CurrentView: { Key: School, State: ViewStateId.Opened } },
                LongestWay
            )
        )
            return;
        diary.Clear();
        diary.Add($"# {Again}, then at lunch:");
        var meal = new Meal();
        List<TouchScript> hands = [];
        int pause = 0;
        int frames = 0;
        for (; frames < LongestLunch * 60 && !meal.IsOver; frames++)
        {
            // The order matters: the pause runs down only while a hand is free, and food is sought
            // only once it is over. A pause of 1 brings the next bite two frames later.
            if (hands.Count < MostHands && --pause < 0 && meal.FindFood(chance) is { } at)
            {
                string how = Bites(at);
                hands.Add(TouchScript.FromText(how));
                findings.CountFinger(Lunch, meal.Thing);
                diary.Add(string.Create(CultureInfo.InvariantCulture, $"{how} # {frames / 60f:0.00} s"));
                pause = chance.Next(3) == 0 ? 1 : (int)(chance.NextSingle() * BetweenBites * 60); // the other hand comes at once
            }
            // Removing also does the work: each hand takes its one step for this frame here,
            // before the host draws on, and those that are done drop out.
            hands.RemoveAll(hand => !hand.Step());
            host.Frame();
            if (meal.Watch() is { } fault)
                findings.Add(fault.Fault, Lunch, fault.Thing, dish, Again, diary);
        }
        // Counted for every lunch that began, so that "stuck" is told as so many of all lunches.
        findings.Count(Lunch, "nobody gets on");
        if (!meal.IsOver)
            findings.Add("stuck", Lunch, "nobody gets on", dish, Again, diary);
    }

    string Bites(Vector2 at)
    {
        string from = Reach.Text(at);
        string to = Reach.Text(at + new Vector2(chance.Next(-200, 200), chance.Next(-200, 200)));
        return chance.Next(4) switch
        {
            0 => $"touch {from}",
            1 => $"drag {from} to {to} in 0.2",
            2 => $"drag {from} to {to} in 1",
            _ => $"hold {from} for 0.6",
        };
    }
}
