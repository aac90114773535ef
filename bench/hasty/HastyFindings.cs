/// <summary>
/// A place is a kind of step and a thing in it. Each is told once, with how often it lost a finger, of how many that came for it.
/// </summary>
sealed class HastyFindings
{
    sealed class Place
    {
        public int Count;
        public string First = "";
        public readonly SortedSet<string> Steps = [];
    }

    readonly Dictionary<(string Fault, string Step, string Thing), Place> places = [];
    readonly Dictionary<(string Step, string Thing), int> fingers = [];

    public void CountFinger(string step, string thing) => fingers[(step, thing)] = fingers.GetValueOrDefault((step, thing)) + 1;

    public void Add(string fault, string step, string thing, string where, string how)
    {
        if (!places.TryGetValue((fault, step, thing), out var place))
            places[(fault, step, thing)] = place = new Place { First = how };
        place.Count++;
        place.Steps.Add(where);
    }

    public int Tell()
    {
        foreach (var ((fault, step, thing), place) in places.OrderByDescending(p => p.Value.Count))
        {
            int all = Math.Max(place.Count, fingers.GetValueOrDefault((step, thing)));
            Console.WriteLine($"{place.Count} of {all} {fault}: {thing} | {step}: {string.Join(", ", place.Steps)}\n      {place.First}");
        }
        return places.Count;
    }
}
