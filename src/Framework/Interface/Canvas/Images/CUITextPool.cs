using Corvel.Patterns.Pooling;

namespace Corvel.UI;

/// <summary>Lines for texts of several.</summary>
public class CUITextPool : GameObjectPool
{
    [Authored]
    TextSettings _fontData = new();

    [Authored]
    Color _color = Color.White;

    [Authored]
    bool _raycastTarget;

    [Authored]
    float _fillInterval = 0.1f;

    [Authored]
    int _fillCount;

    [Authored]
    string _instanceName = "Text";

    public TextSettings FontData
    {
        get => _fontData;
        set => _fontData = value;
    }

    protected override void OnWake()
    {
        base.OnWake();
        ContainerName = nameof(CUITextPool);
        ActionOnCreate += Equip;
        if (_fillCount > 0)
            TemporalFill(_fillCount, _fillInterval);
    }

    protected override void OnDestroyed() => ActionOnCreate -= Equip;

    void Equip(SceneObject instance)
    {
        instance.Name = _instanceName;
        var text = instance.Add<CUIText>();
        (text.Settings, text.Color, text.TakesRays) = (_fontData.Copy(), _color, _raycastTarget);
    }
}
