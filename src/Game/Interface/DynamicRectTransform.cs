/*
 * Lays out one rectangle for the window's shape. On waking, ApplyAspectRatio picks the saved entry
 * whose ratio lies nearest to the window's and writes its data to the rectangle. The entries come
 * from AddCurrentAspect, which reads the rectangle as it stands, and FindFaults reports a saved
 * ratio of 0.
 */
namespace Corvel.QZB.UI;

/// <summary>Takes the layout that was made for the screen's shape, once.</summary>
public class DynamicRectTransform : Component, IChecked
{
    const float SameRatio = 0.01f;

    [Authored]
    public struct ScreenRectTransform
    {
        /// <summary>Width by height.</summary>
        public float AspectRatio;
        public RectTransformData Data;
    }

    [Authored(Find = FindIn.Self)]
    WidgetRect? _rectTransform;

    [Authored]
    List<ScreenRectTransform> _rectByAspectRatios = [];

    public static float GetAspectRatio() => Window.Width / (float)Window.Height;

    protected override void OnWake() => ApplyAspectRatio();

    public void ApplyAspectRatio()
    {
        // MinBy throws on an empty list of structs, so with nothing saved the rectangle stays as
        // it was.
        if (_rectByAspectRatios.Count == 0 || _rectTransform == null)
            return;
        float ratio = GetAspectRatio();
        // Nearest wins however far off it is: with 1.33 and 1.78 saved, a window of 1.6 takes 1.78
        // (0.18 away against 0.27).
        _rectTransform.ApplyData(_rectByAspectRatios.MinBy(entry => MathF.Abs(entry.AspectRatio - ratio)).Data);
    }

    public void CacheRectTransform()
    {
        if (_rectTransform == null)
            _rectTransform = Get<WidgetRect>();
    }

    /// <summary>For authors: keeps the layout as it stands for screens of this shape.</summary>
    public void AddCurrentAspect()
    {
        CacheRectTransform();
        if (_rectTransform == null)
            return;
        float ratio = GetAspectRatio();
        var entry = new ScreenRectTransform { AspectRatio = ratio, Data = _rectTransform.GetData() };
        // A ratio within 0.01 counts as the same shape and is overwritten: 1.775 replaces 1.78,
        // while 1.75 becomes a new entry.
        int at = _rectByAspectRatios.FindIndex(known => MathF.Abs(known.AspectRatio - ratio) <= SameRatio);
        if (at >= 0)
            _rectByAspectRatios[at] = entry;
        else
            _rectByAspectRatios.Add(entry);
    }

    public IEnumerable<string> FindFaults()
    {
        if (_rectByAspectRatios.Exists(entry => entry.AspectRatio == 0))
            yield return "[DynamicRectTransform] There is an aspect ratio of 0 saved in gameObject " + Name;
    }
}
