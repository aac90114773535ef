using Corvel.Patterns.Pooling;

namespace Corvel.UI;

/// <summary>Pictures for texts that hold some.</summary>
public class CUIImagePool : GameObjectPool
{
    [Authored]
    bool _preserveAspect = true;

    [Authored]
    bool _raycastTarget;

    [Authored]
    float _fillInterval = 0.1f;

    [Authored]
    int _fillCount;

    [Authored]
    string _instanceName = "Image";

    protected override void OnWake()
    {
        base.OnWake();
        ContainerName = nameof(CUIImagePool);
        ActionOnCreate += Equip;
        if (_fillCount > 0)
            TemporalFill(_fillCount, _fillInterval);
    }

    protected override void OnDestroyed() => ActionOnCreate -= Equip;

    void Equip(SceneObject instance)
    {
        instance.Name = _instanceName;
        var image = instance.Add<CUIImage>();
        image.KeepsAspect = _preserveAspect;
        image.TakesRays = _raycastTarget;
    }
}
