namespace Corvel.UI;

/// <summary>An image in the background colour of the screen's style.</summary>
public class CUIBackground : Component, ICUIElement, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    CUIStyleResource? _style;

    CUIImage? _image;

    public virtual CUIStyleResource? Style
    {
        get => _style;
        set => SetStyle(value);
    }

    protected override void OnWake() => LoadColour();

    protected override void OnEnabled()
    {
        if (_image is not null)
            _image.Enabled = true;
    }

    protected override void OnDisabled()
    {
        if (_image is not null)
            _image.Enabled = false;
    }

    public void SetStyle(CUIStyleResource? style)
    {
        if (style == null)
            return;
        _style = style;
        LoadColour();
    }

    void LoadColour()
    {
        _image ??= Get<CUIImage>();
        if (_image is not null && _style != null)
            _image.Color = _style.BackgroundColor;
    }
}

/// <summary>Images over an open section, in the background colour.</summary>
public class CUIExpandableSectionOverlay : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    WidgetImage?[] _images = [];

    [Authored]
    CUIStyleResource? _style;

    [Authored]
    Color _color = Color.White;

    public Color Color
    {
        get => _color;
        set => SetColor(value);
    }
    public virtual CUIStyleResource? Style
    {
        set => SetStyle(value);
    }

    public void SetStyle(CUIStyleResource? style)
    {
        if (style == null)
            return;
        _style = style;
        SetColor(style.BackgroundColor);
    }

    public void SetColor(Color color)
    {
        _color = color;
        foreach (var image in _images)
            image.Live?.Color = color;
    }
}
