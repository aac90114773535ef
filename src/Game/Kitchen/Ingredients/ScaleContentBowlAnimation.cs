namespace Corvel;

/// <summary>What is in the bowl gets smaller until nothing is left.</summary>
public class ScaleContentBowlAnimation : Component, IBowlContentAnimation
{
    [Authored]
    Transform? _content;

    Vector3 _scalePerSecond;

    public void Initialize(float animationDuration) =>
        _scalePerSecond = _content == null || animationDuration <= 0 ? default : (_content.LocalScale / animationDuration) with { Z = 0 };

    /// <summary>A clip that goes round must not turn it inside out.</summary>
    public void UpdateContent()
    {
        if (_content != null)
            _content.LocalScale = Vector3.Max(_content.LocalScale - _scalePerSecond * Time.Delta, default);
    }
}
