/// <summary>
/// A place is a kind of step and a thing in it. Each is told once, with how often it lost a finger, of how many that came for it, and with
/// a script that leads there.
/// </summary>
sealed class HastyFindings
{
    /// <summary>
    /// The script and its description stay as they are, while the count and the steps grow; Add
    /// swaps the whole place when a shorter script turns up.
    /// </summary>
    sealed record Place(string How, string[] Script)
    {
        public int Count;
        public readonly SortedSet<string> Steps = [];
    }

    /// <summary>
    /// Tell deletes this folder with all that is in it before it writes, so nothing worth keeping
    /// may lie there.
    /// </summary>
    const string Folder = "build/hasty";
    const string Knife = "RegularKnife";
    const string NextCut = "it goes to the next cut by itself, also of what the other hand has just brought";

    /// <summary>What belongs to the dish or the step, and is no fault.</summary>
    static readonly (string Fault, string Step, string Thing, string Reason)[] s_meant =
    [
        ("vanishes", "CheeseGrating", "Cheese", "the last of it has gone through the grater"),
        ("vanishes when let go", "Threading", "Piece", "it is back in the tray, where its picture has been all the time"),
        ("deaf", "CustomIcing", "Piece", "on its skewer it is iced, not moved"),
        ("leaps", "CustomIcing", "IcingBag", "one that the other hand has pulled out of the tray takes its place"),
        ("otherwise", "AddToAnchorsAndAssemble", "the dish", "what one hand pushes home is not exchanged by the other one"),
        ("lost", "RiceTransfer", "CookedRice", "the spoon goes back to its pot for more"),
        ("lost", "CutAndCutout", Knife, NextCut),
        ("lost", "DynamicIngredientCutting", Knife, NextCut),
        ("lost", "DynamicIngredientCuttingBurger", Knife, NextCut),
        ("otherwise", "MilkshakeAddDynamicIngredients", "the dish", "another flavour takes the place of a scoop that waits"),
    ];

    readonly Dictionary<(string Fault, string Step, string Thing), Place> places = [];
    /// <summary>
    /// The fault is not part of this key, so all faults of one thing in one step are measured
    /// against the same number of tries.
    /// </summary>
    readonly Dictionary<(string Step, string Thing), int> tries = [];

    public int Fingers { get; private set; }

    public void CountFinger(string step, string thing)
    {
        Fingers++;
        Count(step, thing);
    }

    /// <summary>
    /// Called by itself for tries that are no finger, such as a dish compared or a lunch played;
    /// those leave Fingers as it is.
    /// </summary>
    public void Count(string step, string thing) => tries[(step, thing)] = tries.GetValueOrDefault((step, thing)) + 1;

    /// <summary>Of many ways there the shortest is the best.</summary>
    public void Add(string fault, string step, string thing, string where, string how, List<string> script)
    {
        // Fault, step and thing must all match exactly; a knife that is "deaf" where only "lost"
        // is meant is still told.
        if (Array.Exists(s_meant, m => (m.Fault, m.Step, m.Thing) == (fault, step, thing)))
            return;
        var key = (fault, step, thing);
        // The lines are copied, since the caller clears its diary and writes on in it.
        var found = new Place(how, [.. script, "wait 2"]);
        if (places.TryGetValue(key, out var place))
        {
            // The new place takes over what the old one has gathered, in case it replaces it. With
            // 3 finds and 12 lines before, a script of 9 lines takes over and counts 4; one of 15
            // lines is dropped, and the old place counts 4.
            found.Count = place.Count;
            found.Steps.UnionWith(place.Steps);
            if (place.Script.Length <= found.Script.Length)
                found = place;
        }
        places[key] = found;
        found.Count++;
        found.Steps.Add(where);
    }

    /// <summary>
    /// Gives back the number of places, from which Run makes its exit code: 0 for none, otherwise
    /// 1.
    /// </summary>
    public int Tell()
    {
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, true);
        Directory.CreateDirectory(Folder);
        int number = 0;
        foreach (var ((fault, step, thing), place) in places.OrderByDescending(p => p.Value.Count))
        {
            string script = $"{Folder}/{++number}.touches";
            File.WriteAllLines(script, place.Script);
            // Some faults are added without a counted try, such as "stuck" in an ordinary step.
            // The larger number keeps the line sensible: 2 finds and no tries are told as 2 of 2.
            int all = Math.Max(place.Count, tries.GetValueOrDefault((step, thing)));
            Console.WriteLine($"{place.Count} of {all} {fault}: {thing} | {step}: {string.Join(", ", place.Steps)}");
            Console.WriteLine($"    {script}: {place.How}");
        }
        return places.Count;
    }
}
