namespace Corvel.QZB;

/// <summary>Lets the glitter on a lid flare up and fade.</summary>
public class Twinkling : Component
{
    const float Pace = 3;
    static readonly int s_moment = Shaders.Property("_Moment");
    Renderer? _glitter;

    protected override void OnWake() => _glitter = Get<Renderer>();

    protected override void OnFrame()
    {
        if (_glitter is { Enabled: true })
            _glitter.OwnMaterial?.SetFloat(s_moment, Pace * Time.Now);
    }
}
