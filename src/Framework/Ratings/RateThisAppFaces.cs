using Corvel.UI;

namespace Corvel.Ratings;

/// <summary>Two faces to choose from. The happy one's object is named so: its name is reported.</summary>
public sealed class RateThisAppFaces : Component
{
    [Authored]
    WidgetRect? _rectTransform;

    [Authored]
    CUIButton? _happyFaceButton;

    [Authored]
    CUIButton? _neutralFaceButton;

    Action<ICUIButton>? _onHappyFaceTapped;
    Action<ICUIButton>? _onNeutralFaceTapped;
    Action? _onFocusLost;
    Action? _onFocusGained;
    bool _lostApplicationFocus;

    public WidgetRect? FacesRectTransform => _rectTransform;

    public void SetOnHappyFaceTapped(Action<ICUIButton> callback)
    {
        _onHappyFaceTapped = callback;
        _happyFaceButton.Live?.Released += callback;
    }

    public void SetOnNeutralFaceTapped(Action<ICUIButton> callback)
    {
        _onNeutralFaceTapped = callback;
        _neutralFaceButton.Live?.Released += callback;
    }

    public void SetOnFocusLost(Action callback) => _onFocusLost = callback;

    public void SetOnFocusGained(Action callback) => _onFocusGained = callback;

    protected override void OnAppFocus(bool hasFocus)
    {
        if (!hasFocus && _onFocusLost is { } lost)
        {
            _lostApplicationFocus = true;
            lost();
        }
        else if (hasFocus && _lostApplicationFocus && _onFocusGained is { } gained)
        {
            _lostApplicationFocus = false;
            gained();
        }
    }

    protected override void OnDestroyed()
    {
        _happyFaceButton.Live?.Released -= _onHappyFaceTapped;
        _neutralFaceButton.Live?.Released -= _onNeutralFaceTapped;
    }
}
