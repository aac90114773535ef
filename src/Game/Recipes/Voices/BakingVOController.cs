using Corvel.Settings.Configurations;

namespace Corvel.QZB;

/// <summary>
/// The narrator of the kitchen: what she says now, what waits, what is not heard. A reaction to what has just happened comes
/// before all else and is heard to its end. What there is to do waits for its turn, and is forgotten as soon as it is done.
/// What is not queued is said at once or never.
/// </summary>
public class BakingVOController : Component
{
    /// <summary>One sentence, how the window moves with it, and when it may come again.</summary>
    public struct sVOInfo(string voPath, string animationName, bool isQueued, bool isForced, float doNotPlayTime, float delayToNextVO)
    {
        public string m_VOPath = voPath;
        public string m_AnimationName = animationName;
        public bool m_IsQueued = isQueued;
        public bool m_IsForced = isForced;
        public float m_DoNotPlayTime = doNotPlayTime;
        public float m_DelayToNextVO = delayToNextVO;
        public float m_PromptTime;
        public float m_FirstPromptTime = -1;

        /// <summary>How often it has been heard as a prompt.</summary>
        public int m_CurrentTimeIndex;

        /// <summary>Instead of a path.</summary>
        public SoundClip? m_Clip;
    }

    public delegate void OnQueuedVOEnded();

    public const string WINDOW_ANIMATION_PREFAB_PATH = "Prefabs/VOController/VOAnimation";
    public const float DELAY_BETWEEN_VOS = 0.1f;
    const float AlmostOver = 0.7f;

    static BakingVOController? m_Instance;

    public OnQueuedVOEnded? m_OnQueuedVOsEnded;
    float m_Delay = DELAY_BETWEEN_VOS;
    readonly Dictionary<string, float> m_CurrentDoNotPlays = [];
    readonly List<string> _toForget = [];
    VOAnimation? m_VOAnimation;
    readonly List<sVOInfo> m_QueuedVOs = [];
    bool m_IsActive;
    bool m_CanPlayVO = true;
    bool m_IsVOPlaying;
    bool m_StayHidden;
    bool m_GameIsInBackground;
    sVOInfo m_VOInfoToPlay = new("", "", false, false, 0, 0);

    public static BakingVOController Instance =>
        m_Instance == null ? new SceneObject("BakingVOController", RecipeManager.Instance.Owner).Add<BakingVOController>() : m_Instance;
    public static bool IsInstanceNull => m_Instance == null;
    public static BakingVOController? Present => m_Instance.Live;
    public static bool ForceVOPlayOnPause { get; set; }
    public VOAnimation? VOAnimation => m_VOAnimation;
    public bool CanPlayVO => m_CanPlayVO;
    public bool IsVOPlaying => m_IsVOPlaying;

    protected override void OnWake() => m_Instance = this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this))
            m_Instance = null;
    }

    protected override void OnAppPaused(bool isPaused) => m_GameIsInBackground = isPaused;

    public void CreateWindow(bool forceOpen)
    {
        if (forceOpen)
            m_StayHidden = false;
        else if (m_StayHidden)
            return;
        if (m_IsActive || !UserPreferences.VoiceoversEnabled)
            return;
        if (m_VOAnimation != null)
            m_VOAnimation.m_OnHidingEnded -= OnHidingEnded;
        else if (Assets.ByPath<SceneObject>(WINDOW_ANIMATION_PREFAB_PATH) is { } template)
            m_VOAnimation = Copy(template, Transform).Get<VOAnimation>();
        if (m_VOAnimation == null)
            return;
        m_IsActive = true;
        m_VOAnimation.m_OnDisplayingEnded += OnDisplayingEnded;
        m_VOAnimation.Display();
    }

    void OnDisplayingEnded()
    {
        m_VOAnimation.Live?.m_OnDisplayingEnded -= OnDisplayingEnded;
        if (m_QueuedVOs.Count > 0 && !m_IsVOPlaying)
            PlayFirstQueued();
    }

    public void RemoveWindow(bool useHideTransition, bool stayHidden)
    {
        m_StayHidden = stayHidden;
        StopVO();
        if (!m_IsActive || m_VOAnimation == null)
            return;
        m_VOAnimation.m_OnDisplayingEnded -= OnDisplayingEnded;
        m_IsActive = false;
        m_VOAnimation.m_OnHidingEnded += OnHidingEnded;
        m_VOAnimation.Hide(useHideTransition);
    }

    void OnHidingEnded() => m_VOAnimation.Live?.m_OnHidingEnded -= OnHidingEnded;

    public void UnloadVOWindow()
    {
        StopVO();
        if (m_VOAnimation == null)
            return;
        m_VOAnimation.m_OnDisplayingEnded -= OnDisplayingEnded;
        m_IsActive = false;
        Destroy(m_VOAnimation.Owner);
        m_VOAnimation = null;
    }

    public void PlayVO(
        sVOInfo vo,
        OnQueuedVOEnded? onQueuedVOsEndedCallback = null,
        bool overrideForce = false,
        bool overrideQueued = false
    )
    {
        ClearCallbacks();
        if (vo.m_DoNotPlayTime > 0 && m_CurrentDoNotPlays.ContainsKey(vo.m_VOPath))
        {
            // Whoever waits for its end shall not wait for ever.
            onQueuedVOsEndedCallback?.Invoke();
            return;
        }
        if (vo.m_IsForced || overrideForce || m_CanPlayVO)
        {
            m_QueuedVOs.Clear();
            PlayQueuedVO(vo);
        }
        else if (overrideQueued || vo.m_IsQueued)
            m_QueuedVOs.Add(vo);
        if (onQueuedVOsEndedCallback is not null)
            m_OnQueuedVOsEnded = onQueuedVOsEndedCallback;
        m_Delay = vo.m_DelayToNextVO;
    }

    public void PlayRandomVO(IReadOnlyList<sVOInfo> voList)
    {
        if (voList.Count > 0)
            PlayVO(OneOf(voList));
    }

    /// <summary>One of several ways to say it.</summary>
    public static sVOInfo OneOf(IReadOnlyList<sVOInfo> ways) => ways[Random.Range(0, ways.Count)];

    public void React(string path, OnQueuedVOEnded? whenHeard = null) =>
        PlayVO(new sVOInfo(path, "", false, true, 0, DELAY_BETWEEN_VOS), whenHeard);

    public void React(SoundClip clip, OnQueuedVOEnded? whenHeard = null) =>
        PlayVO(new sVOInfo("", "", false, true, 0, DELAY_BETWEEN_VOS) { m_Clip = clip }, whenHeard);

    public void Ask(string path) => PlayVO(new sVOInfo(path, "", true, false, 0, DELAY_BETWEEN_VOS));

    /// <summary>What she was to ask for is done, or cannot be done any more.</summary>
    public void ForgetInstructions()
    {
        m_QueuedVOs.Clear();
        if (!m_VOInfoToPlay.m_IsForced && AudioManager.Instance is { VOSFXTimeLeft: > AlmostOver } audio)
            audio.StopVOSFX();
    }

    void PlayFirstQueued()
    {
        var next = m_QueuedVOs[0];
        m_QueuedVOs.RemoveAt(0);
        PlayQueuedVO(next);
    }

    void PlayQueuedVO(sVOInfo queuedVO)
    {
        m_CanPlayVO = false;
        m_VOInfoToPlay = queuedVO;
        if (m_IsActive && m_VOAnimation != null)
        {
            m_VOAnimation.m_OnTransitionEnded += OnPlayVO;
            m_VOAnimation.PlayAnimation(queuedVO.m_AnimationName);
        }
        else
            OnPlayVO();
    }

    void OnPlayVO()
    {
        m_VOAnimation.Live?.m_OnTransitionEnded -= OnPlayVO;
        m_IsVOPlaying = true; // also one without a clip: its end is noticed in the next frame
        if (
            AudioManager.Instance is not { } audio
            || string.IsNullOrEmpty(m_VOInfoToPlay.m_VOPath) && m_VOInfoToPlay.m_Clip == null
            || SaveManager.IsInstanceNull
            || !UserPreferences.VoiceoversEnabled
        )
            return;
        if (m_VOInfoToPlay.m_Clip != null)
            audio.PlayVOSFX(m_VOInfoToPlay.m_Clip);
        else
            audio.PlayVOSFX(m_VOInfoToPlay.m_VOPath);
        if (m_VOInfoToPlay.m_DoNotPlayTime > 0)
            m_CurrentDoNotPlays[m_VOInfoToPlay.m_VOPath] = m_VOInfoToPlay.m_DoNotPlayTime;
    }

    bool HasEnded()
    {
        if (m_CanPlayVO)
            return false;
        if (AudioManager.Instance is { } audio && (audio.IsVOSFXPlaying() || audio.IsVOSFXPaused && !ForceVOPlayOnPause))
            return false;
        return m_VOAnimation == null || !m_VOAnimation.IsTransiting;
    }

    protected override void OnFrame()
    {
        if (m_GameIsInBackground)
            return;
        if (HasEnded())
        {
            m_IsVOPlaying = false;
            if (m_QueuedVOs.Count == 0)
            {
                if (m_IsActive && m_VOAnimation != null)
                    m_VOAnimation.StopAnimation();
                m_CanPlayVO = true;
                CallListeners();
            }
            else if (m_Delay <= 0)
                PlayFirstQueued();
            else
                m_Delay -= Time.Delta;
        }
        if (m_CurrentDoNotPlays.Count > 0)
            CountDown();
    }

    void CountDown()
    {
        _toForget.Clear();
        foreach (var (path, _) in m_CurrentDoNotPlays)
            _toForget.Add(path);
        foreach (string path in _toForget)
            if ((m_CurrentDoNotPlays[path] -= Time.Delta) <= 0)
                m_CurrentDoNotPlays.Remove(path);
    }

    public void StopVO()
    {
        m_QueuedVOs.Clear();
        m_CanPlayVO = true;
        m_IsVOPlaying = false;
        (m_VOInfoToPlay.m_VOPath, m_VOInfoToPlay.m_Clip) = ("", null);
        AudioManager.Present?.StopVOSFX();
        if (m_IsActive && m_VOAnimation != null)
            m_VOAnimation.StopAnimation();
        CallListeners();
    }

    void CallListeners()
    {
        var listeners = m_OnQueuedVOsEnded;
        m_OnQueuedVOsEnded = null;
        listeners?.Invoke();
    }

    public void ClearCallbacks() => m_OnQueuedVOsEnded = null;
}
