namespace Corvel.QZB;

/// <summary>Puts a thing and all below it on a layer.</summary>
public class LayerSwitchOnAwake : Component
{
    [Authored]
    SceneObject? _gameObject;

    [Authored]
    string _newLayer = "";

    protected override void OnWake()
    {
        if (_gameObject != null && Layers.ByName(_newLayer) is >= 0 and var layer)
            _gameObject.SetLayer(layer, true);
    }
}
