/*
 * Draws one tab in its ramp colour and moves it nearer while it is selected. OnSelected and
 * OnDeselected both end in Show, which sets sprite, material, tint and depth. The group chooses
 * between them and hands over the offset first.
 */
namespace Corvel.QZB.UI;

/// <summary>A tab in the colour of its list.</summary>
public class LunchboxTabButton : SelectableButton
{
    [Authored]
    Color _rampColor = Color.White;

    [Authored]
    Material? _selectedMaterial;

    [Authored]
    Material? _unSelectedMaterial;

    [Authored]
    string _selectedSpriteId = "TabSelected_greyscale";

    [Authored]
    string _unSelectedSpriteId = "TabUnselected_greyscale";

    [Authored]
    CorvelSprite? _backgroundSprite;

    Vector3 _initialPosition;
    float _selectedOffset;

    public Color RampColor => _rampColor;

    protected override void OnWake()
    {
        _initialPosition = Transform.LocalPosition;
        _backgroundSprite.Live?.Color = _rampColor;
    }

    protected override void OnStart() { } // its group says which one is chosen

    public override void OnSelected() => Show(_selectedSpriteId, _selectedMaterial, _selectedOffset);

    public override void OnDeselected() => Show(_unSelectedSpriteId, _unSelectedMaterial, 0);

    /// <summary>
    /// Only stored; it shows with the next OnSelected.
    /// </summary>
    public void SetOffset(float offset) => _selectedOffset = offset;

    void Show(string sprite, Material? material, float nearer)
    {
        if (_backgroundSprite == null)
            return;
        // An empty name keeps the present sprite, as a missing material keeps the present one.
        if (sprite.Length > 0)
            _backgroundSprite.CurrentSprite = sprite;
        if (material != null && _backgroundSprite.Get<Renderer>() is { } painter)
            painter.SharedMaterial = material;
        _backgroundSprite.Color = _rampColor;
        // Counted from the remembered place, so repeated calls do not add up: Z 10 with offset 15
        // gives -5 each time.
        Transform.LocalPosition = _initialPosition - new Vector3(0, 0, nearer);
    }
}
