namespace Corvel.Engine;

/// <summary>Keeps what was marked for destruction until its step of the frame.</summary>
static class Removal
{
    static readonly List<EngineObject> marked = [];
    static readonly List<(EngineObject Object, double Time)> later = [];

    static Removal() =>
        Statics.OnReset(() =>
        {
            marked.Clear();
            later.Clear();
        });

    public static void Add(EngineObject x) => marked.Add(x);

    public static void AddLater(EngineObject x, float seconds) => later.Add((x, Time.ExactNow + seconds));

    public static void Run()
    {
        for (int i = later.Count - 1; i >= 0; i--)
            if (Time.ExactNow >= later[i].Time - 1e-5)
            {
                EngineObject.Destroy(later[i].Object);
                later.RemoveAt(i);
            }
        for (int i = 0; i < marked.Count; i++) // callbacks mark further ones
            EngineObject.DestroyNow(marked[i]);
        marked.Clear();
    }
}
