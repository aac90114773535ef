using Corvel.Settings.Configurations;
using Corvel.UI.Components;

namespace Corvel.QZB
{
    /// <summary>Between the films of the start and the rest.</summary>
    public class PostSplashVideoScreen : View
    {
        public const string GO_TO_LEGAL = "GO_TO_LEGAL";

        protected override void OnFrame()
        {
            if (FlowManager.Instance.IsBusy || State != ViewStateId.Opened)
                return;
            BackgroundColorCameraManager.ChangeCameraColor(Color.Black);
            FlowManager.Instance.TriggerAction(GO_TO_LEGAL);
        }
    }
}

namespace Corvel.Video
{
    /// <summary>Shows a film; without one it leads on at once.</summary>
    public class VideoView : View
    {
        public const string FLOW_ACTION_ON_CLOSED = "FLOW_ACTION_ON_CLOSED";

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            if (GetParameter(FLOW_ACTION_ON_CLOSED) is string { Length: > 0 } next)
                FlowManager.Instance.TriggerAction(next);
        }
    }
}

namespace Corvel.CorvelNetwork
{
    /// <summary>A word to parents about promotions; there are none, so it leads on.</summary>
    public class CustomAdvertisementWarningView : View
    {
        public string m_NextSceneActionKey = "GO_TO_LANDING_PAGE";

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            FlowManager.Instance.TriggerAction(m_NextSceneActionKey);
        }
    }

    /// <summary>The title: comes out of white, and the play button works at once.</summary>
    public class CrossPromoView : View
    {
        const string NextAction = "NEXT_ACTION";
        const float WhiteFadeSeconds = 1;

        public UIButton? UIPlayButton;

        [Authored]
        SoundClip? _music;

        public Renderer? m_WhiteScreenRenderer;
        bool _isLeaving;

        protected override void OnWake()
        {
            base.OnWake();
            if (UIPlayButton != null)
                UIPlayButton.ButtonFiredResponse += Play;
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            if (UIPlayButton != null)
                UIPlayButton.ButtonFiredResponse -= Play;
        }

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            if (m_WhiteScreenRenderer?.OwnMaterial is { } white)
                Tweens.Fade(white, 0, WhiteFadeSeconds).With(this).Done(() => m_WhiteScreenRenderer.Enabled = false);
            if (_music != null && AudioManager.Instance is { } audio)
            {
                audio.SetMusicAsLooping(true);
                audio.PlayMusic(_music);
            }
        }

        void Play()
        {
            if (_isLeaving)
                return;
            _isLeaving = true;
            FlowManager.Instance.TriggerAction(NextAction);
        }
    }
}
