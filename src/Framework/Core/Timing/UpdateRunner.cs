namespace Corvel.Timing;

/// <summary>Hands the frame's callbacks to plain objects.</summary>
public sealed class UpdateRunner : Component
{
    static UpdateRunner? s_instance;

    public static event Action? UpdateCallback;
    public static event Action? LateUpdateCallback;

    public static UpdateRunner Instance
    {
        get
        {
            CreateInstance();
            return s_instance!;
        }
    }

    public static void CreateInstance()
    {
        if (s_instance != null)
            return;
        s_instance = SceneObject.FindFirst<UpdateRunner>();
        if (s_instance != null)
            return;
        var o = new SceneObject("UpdateRunner") { HideFlags = HideFlags.HideInHierarchy };
        s_instance = o.Add<UpdateRunner>();
        o.Keep();
    }

    protected override void OnFrame() => UpdateCallback?.Invoke();

    protected override void OnLateFrame() => LateUpdateCallback?.Invoke();
}
