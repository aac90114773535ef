using Corvel.UI;

namespace Corvel.Video;

/// <summary>A part of a film's controls. It fades in and out.</summary>
public class VideoPlayerControl : Component
{
    [Authored]
    GraphicFader? _graphicFader;

    public bool IsEnabled
    {
        set => SetEnabled(value);
    }

    public void SetEnabled(bool isEnabled)
    {
        if (isEnabled)
            _graphicFader.Live?.FadeIn();
        else
            _graphicFader.Live?.FadeOut();
    }
}
