/*
 * Ties a screen to its style, canvas and event system. OnViewLoaded settles the style, hands it to
 * the parts below and reads the canvas parameters. After that, opening and gaining focus call
 * TakeInput(true), closing and losing focus TakeInput(false), so touch, event system and key
 * selection change hands together.
 */
using Corvel.Extensions;
using Corvel.Flow;

namespace Corvel.UI;

/// <summary>A screen drawn on a canvas. Its style reaches all below it; its canvas takes fingers only while it is on top.</summary>
public class CUIView : View, ICUIStylable<CUIStyleResource?>
{
    public static class FlowParameterKeys
    {
        public const string Style = "STYLE";
        public const string DisableCamera = "DISABLE_CAMERA";
        public const string CanvasRenderMode = "CANVAS_RENDER_MODE";
    }

    const string Tag = "CUIView";
    const string DefaultStylePath = "UI/Styles/DefaultStyle";

    [Authored]
    protected CUIStyleResource? _style;

    [Authored]
    protected CUICanvas? _canvas;

    [Authored]
    protected CUIEventSystem? _eventSystem;

    /// <summary>Where the arrow keys begin.</summary>
    [Authored]
    SceneObject? _firstSelected;

    public CUIStyleResource? Style
    {
        get => _style;
        set => SetStyle(value);
    }

    protected override void OnWake()
    {
        // The event system stays off until TakeInput turns it on.
        SetEventSystemActive(_eventSystem, false);
        base.OnWake();
    }

    public void SetStyle(CUIStyleResource? style)
    {
        if (style == null)
            return;
        foreach (var part in GetAllInChildren<ICUIStylable<CUIStyleResource?>>(true))
            if (!ReferenceEquals(part, this))
                part.Style = style;
    }

    /// <summary>
    /// An empty key, missing parameters, a missing entry and a null value all give the default. A
    /// value of another type throws: a stored long cannot be read as an int.
    /// </summary>
    public T? GetParameterValue<T>(string key) =>
        !string.IsNullOrEmpty(key) && Parameters is not null && Parameters.TryGetValue(key, out object? value) && value is not null
            ? (T)value
            : default;

    /// <summary>A style, the path of one, or the style that all screens share.</summary>
    public static CUIStyleResource? ParseStyleResource(object? value)
    {
        var style = value as CUIStyleResource;
        // A path that fails to load is logged and then treated like no style: the shared style
        // comes next, and the one at DefaultStylePath last.
        if (value is string { Length: > 0 } path && (style = Assets.ByPath<CUIStyleResource>(path)) == null)
            Zizorada.LogWarning(Tag, $"Failed to load CUIResource: \"{path}\".");
        if (style == null)
            style = CUIStyle.Instance?.Style;
        return style != null ? style : Assets.ByPath<CUIStyleResource>(DefaultStylePath);
    }

    public static void SetCanvasTouchable(CUICanvas? canvas, bool isTouchable) => canvas.Live?.IsTouchable = isTouchable;

    public static void SetEventSystemActive(CUIEventSystem? eventSystem, bool isActive) => eventSystem.Live?.Owner.Active = isActive;

    void TakeInput(bool takes)
    {
        SetCanvasTouchable(_canvas, takes);
        SetEventSystemActive(_eventSystem, takes);
        if (!takes && WidgetEvents.Selected?.Transform.IsUnder(Transform) == true)
            WidgetEvents.Selected = null; // or keys would reach it under what covers it
        if (_firstSelected == null || WidgetEvents.Current is not { } events)
            return;
        // The first selection is given up only if it is still this view's own. When a covering
        // view has already put its own there, losing focus must not wipe it.
        if (takes)
            events.FirstSelected = _firstSelected;
        else if (ReferenceEquals(events.FirstSelected, _firstSelected))
            events.FirstSelected = null;
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // Comes before the return below, so a view without parameters or canvas is styled too.
        SetStyle(_style = ParseStyleResource(GetParameter(FlowParameterKeys.Style)));
        if (parameters is null || _canvas == null)
            return;
        if (((System.Collections.IDictionary)parameters).GetValue(FlowParameterKeys.DisableCamera, false))
            _canvas.DestroyCamera();
        if (parameters.GetValueOrDefault(FlowParameterKeys.CanvasRenderMode) is string { Length: > 0 } mode)
            _canvas.SetRenderMode(Enum.Parse<CanvasMode>(mode));
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        TakeInput(true);
    }

    public override void OnFocusGain()
    {
        TakeInput(true);
        base.OnFocusGain();
    }

    public override void OnViewClosed()
    {
        // Input is taken away before the base does its closing work, the reverse of OnViewOpened.
        TakeInput(false);
        base.OnViewClosed();
    }

    public override void OnFocusLost()
    {
        TakeInput(false);
        base.OnFocusLost();
    }
}
