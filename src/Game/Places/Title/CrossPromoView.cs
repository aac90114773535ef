namespace Corvel.CorvelNetwork
{
    /// <summary>The title: comes out of white, and the play button works at once.</summary>
    public class CrossPromoView : View
    {
        const string NextAction = "NEXT_ACTION";
        const float WhiteFadeSeconds = 1;
        const float LeaveSeconds = 0.3f;
        const float OutOfSight = 768;

        public UIButton? UIPlayButton;

        [Authored]
        SoundClip? _music;

        public Renderer? m_WhiteScreenRenderer;

        [Authored]
        Transform[] _leavesUpwards = [];

        [Authored]
        Transform[] _leavesDownwards = [];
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
            Leave(_leavesUpwards, OutOfSight);
            Leave(_leavesDownwards, -OutOfSight);
            Tweens.Call(LeaveSeconds, () => FlowManager.Instance.TriggerAction(NextAction), this);
        }

        /// <summary>Only the night sky stays: the school yard begins with the same one.</summary>
        static void Leave(Transform[] things, float way)
        {
            foreach (var thing in things)
                Tweens.MoveLocallyY(thing, thing.LocalPosition.Y + way, LeaveSeconds).Ease(Ease.InQuad);
        }
    }
}
