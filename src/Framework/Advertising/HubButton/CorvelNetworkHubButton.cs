/*
 * Cycles a button through the icons of the configured games. ShowButton restores the position,
 * finds a game with a picture and slides the button in. ShowImage starts a routine that draws the
 * icon, waits, moves the index on and starts the effect; the effect answers with SWITCH_ICON,
 * which calls ShowImage again and so keeps the cycle going. The index is static and shared by all
 * buttons, while timing, visibility and status belong to each one.
 */
using System.Collections;
using System.Globalization;
using Corvel.Networking;
using Corvel.Saving;
using Corvel.UI.Components;
using LocationEntry = Corvel.CorvelNetwork.CorvelNetworkHubButtonConfig.LocationEntry;
using Status = Corvel.CorvelNetwork.CorvelNetworkHubButtonService.CorvelNetworkHubButtonStatus;

namespace Corvel.CorvelNetwork;

/// <summary>Shows the icons of other games, one after the other: waits, lets its effect change the picture, and waits again.</summary>
public class CorvelNetworkHubButton : Component
{
    public const string AppPositionSaveKey = "CorvelNetworkHubButtonAppPosition";
    const int UsualResolution = 128;

    /// <summary>The maker's own mark does not keep the games waiting.</summary>
    const string OwnIcon = "corvelicon";

    static int m_CurrentImageIndex;

    [Authored]
    protected CorvelNetworkHubButtonUI? m_Button;

    [Authored]
    Collider? m_ButtonCollider;

    [Authored]
    CorvelNetworkHubButtonUIPanel? m_CorvelNetworkHubButtonUIPanel;

    [Authored]
    CorvelNetworkHubButtonUIEffect? m_CorvelNetworkHubButtonUIEffect;

    [Authored]
    Renderer? m_ButtonRenderer;

    readonly CorvelNetworkHubButtonService m_CorvelNetworkHubButtonService = new();
    LocationEntry m_LocationEntry = LocationEntry.Empty;
    CorvelNetworkHubCycle.eType m_CycleType;
    bool m_IsVisible;
    /// <summary>
    /// False until the start delay has begun; CleanUp resets it, so the delay applies anew after
    /// each hiding.
    /// </summary>
    bool m_InitialWaitDone;

    public string LocationName { get; private set; } = "";
    public UIButton Button => m_Button!;
    public Collider? ButtonCollider => m_ButtonCollider;
    public CorvelNetworkHubButtonUIPanel? CorvelNetworkHubButtonUIPanel => m_CorvelNetworkHubButtonUIPanel;
    public Status CurrentStatus => m_CorvelNetworkHubButtonService.CurrentStatus;
    internal Action<Status>? StatusChanged
    {
        set => m_CorvelNetworkHubButtonService.HubButtonStatusChanged = value;
    }

    /// <summary>Has slid in, and may be tapped.</summary>
    public bool IsVisible
    {
        get => m_IsVisible;
        set
        {
            m_IsVisible = value;
            m_Button.Live?.SetActive(value);
        }
    }
    bool IsAnimating => CurrentStatus is Status.SLIDING_IN or Status.SLIDING_OUT;

    static CorvelNetworkHubButtonManager Manager => CorvelNetworkHubButtonManager.Instance;
    static List<string> Apps => Manager.Configuration?.Apps ?? [];

    /// <summary>Icons are kept in the size in which they are shown.</summary>
    public static Vector3 GetButtonResolution
    {
        get
        {
            int standard = Manager.Configuration?.StandardImageResolution ?? UsualResolution;
            // Whole-number division rounds down to a multiple of 128, and never below 128: 300
            // gives 2 and so 256, 64 gives 0, is raised to 1 and gives 128.
            float size = MathF.Max(1, standard / UsualResolution) * UsualResolution;
            return new Vector3(size, size, 1);
        }
    }

    // ---- how it is drawn ----

    public virtual float ButtonColliderWidth => m_ButtonCollider == null ? 0 : m_ButtonCollider.Bounds.Extents.X * 2;
    public virtual Material? ButtonRendererMaterial => m_ButtonRenderer.Live?.OwnMaterial;

    public virtual void AssignRenderer()
    {
        if (m_ButtonRenderer == null)
            m_ButtonRenderer = m_Button.Live?.Get<Renderer>();
    }

    public virtual void RefreshRenderer() { }

    public static void SetTextures(Material material, Texture? texture, Texture? mask, Texture? outline)
    {
        ArgumentNullException.ThrowIfNull(material);
        // A missing picture leaves the material's present one in place.
        foreach (var (name, picture) in ((string, Texture?)[])[("_MainTex", texture), ("_MaskTex", mask), ("_OutlineTex", outline)])
            if (picture is not null)
                material.SetTexture(name, picture);
    }

    /// <summary>The way in which it hides stays, however far the offset moves it.</summary>
    public void InitializeButton(LocationEntry entry, string location)
    {
        m_LocationEntry = entry;
        LocationName = location;
        // Needs two numbers parted by a comma; fewer parts or unreadable text throw.
        string[] offset = entry.ButtonOffsetPercentage.Split(',');
        var place = Transform.LocalPosition;
        // The percentages are of the button's own position, with the sign turned. At (200, 50) an
        // offset of "10,-20" gives a shift of (-20, 10) and a new place of (180, 60). A coordinate
        // of 0 does not move.
        var by = new Vector3(ParseFloat(offset[0]) / -100 * place.X, ParseFloat(offset[1]) / -100 * place.Y);
        m_CorvelNetworkHubButtonUIPanel.Live?.KeepHiddenPlace(by);
        Transform.LocalPosition = place + by;
    }

    /// <summary>
    /// The invariant reading is tried first, so "1.5" means the same on every device. Text that the
    /// current culture cannot read either throws.
    /// </summary>
    public static float ParseFloat(string text) =>
        float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out float value)
            ? value
            : float.Parse(text, NumberStyles.Any, CultureInfo.CurrentCulture);

    protected override void OnDestroyed() => SaveCycleSettings();

    // ---- which icon ----

    public static bool CanShowButton(int index) => index >= 0 && index < Apps.Count && Manager.IsTextureAvailable(Apps[index]);

    /// <summary>The first game with a picture; -1 without any.</summary>
    public static int LoadedImageSetIndex() => Apps.FindIndex(Manager.IsTextureAvailable);

    /// <summary>Passes over games without a picture.</summary>
    public static void SetNextImageIndex()
    {
        // One full round at most. With four games, index 3 and a picture only for game 1, it tries
        // 0 and stops at 1. Without any picture it ends where it began, and an empty list skips
        // the loop and its division by Count.
        for (int i = 0; i < Apps.Count; i++)
        {
            m_CurrentImageIndex = (m_CurrentImageIndex + 1) % Apps.Count;
            if (CanShowButton(m_CurrentImageIndex))
                return;
        }
    }

    /// <summary>
    /// The index can lie past the end when the list has become shorter; the empty name stands for
    /// no game.
    /// </summary>
    public string GetCurrentImage() => m_CurrentImageIndex < Apps.Count ? Apps[m_CurrentImageIndex] : "";

    void LoadCycleSettings()
    {
        m_CycleType = Manager.Configuration?.CycleType ?? CorvelNetworkHubCycle.eType.NoCycle;
        // Only ResumeCycle reads the save, with the present index as fallback. NoCycle starts at
        // 0, and other types go on from the shared index. A saved 5 with three games falls back to
        // 0.
        if (m_CycleType == CorvelNetworkHubCycle.eType.ResumeCycle)
            m_CurrentImageIndex = SaveManager.Instance.Load(AppPositionSaveKey, m_CurrentImageIndex);
        if (m_CycleType == CorvelNetworkHubCycle.eType.NoCycle || m_CurrentImageIndex >= Apps.Count)
            m_CurrentImageIndex = 0;
    }

    void SaveCycleSettings()
    {
        // ResumeCycle writes the position if there is a save manager, NoCycle goes back to the
        // first game, and other types leave the index for the next button.
        if (m_CycleType == CorvelNetworkHubCycle.eType.ResumeCycle)
            SaveManager.Present?.Save(AppPositionSaveKey, m_CurrentImageIndex);
        else if (m_CycleType == CorvelNetworkHubCycle.eType.NoCycle)
            m_CurrentImageIndex = 0;
    }

    // ---- showing ----

    /// <summary>With the next game that has a picture. A button that stands there already is reported as shown again.</summary>
    public void ShowButton()
    {
        LoadCycleSettings();
        if (LoadedImageSetIndex() < 0)
        {
            // Told before hiding, because HideImmediately goes on to set HIDDEN, which is the
            // status that remains.
            SetCurrentStatus(Status.NO_APP_ICONS_FOUND);
            HideImmediately();
            return;
        }
        if (!CanShowButton(m_CurrentImageIndex))
            SetNextImageIndex();
        ShowImage();
        // The icon is already refreshed at this point, even if the button is sliding, disabled or
        // offline. Those cases only skip the slide and the telemetry.
        if (IsAnimating || !Button.IsEnabled || !IsInternetReachable)
            return;
        if (CurrentStatus != Status.DISPLAYED)
            SlideIn();
        Manager.LogShowButtonTelemetry();
        Manager.LogTelemetryEventWithLocation("CorvelNetworkHubButton.ButtonServed");
    }

    void SlideIn()
    {
        ShowImage();
        SetCurrentStatus(Status.WILL_DISPLAY);
        m_CorvelNetworkHubButtonUIPanel.Live?.Show(true, true, Manager.UseUnscaledTime);
        m_CorvelNetworkHubButtonUIEffect.Live?.PlaySlideEffect();
    }

    static bool IsInternetReachable => CorvelInternetReachability.Instance.IsInternetReachable;

    public void Hide()
    {
        if (CurrentStatus != Status.HIDDEN)
        {
            // Skipped for a button that is already hidden, but the clean-up below runs either way
            // to stop the routine and save the position.
            m_CorvelNetworkHubButtonUIEffect.Live?.StopEffect(false);
            m_CorvelNetworkHubButtonUIPanel.Live?.Hide(true, true, Manager.UseUnscaledTime);
        }
        CleanUp();
    }

    public void HideImmediately()
    {
        m_CorvelNetworkHubButtonUIEffect.Live?.StopEffect(true);
        m_CorvelNetworkHubButtonUIPanel.Live?.HideImmediate(true);
        SetCurrentStatus(Status.HIDDEN);
        // Sets the field, not the property, so SetActive is not called on the button here.
        m_IsVisible = false;
        CleanUp();
    }

    public void CleanUp()
    {
        StopAllRoutines();
        SaveCycleSettings();
        m_InitialWaitDone = false;
    }

    public void SetCurrentStatus(Status status)
    {
        m_CorvelNetworkHubButtonService.SetCorvelNetworkHubButtonStatus(status);
        // The index was already moved by WaitAndFlipImage, so this draws the next game and starts
        // its wait. If its picture is no longer available, the old one stays and no new wait
        // begins.
        if (status == Status.SWITCH_ICON && CanShowButton(m_CurrentImageIndex))
            ShowImage();
    }

    /// <summary>Shows the present icon, and has the next one follow.</summary>
    void ShowImage()
    {
        // Stopping the earlier routine first keeps a single cycle running; two would move the
        // shared index twice as often.
        StopAllRoutines();
        StartRoutine(WaitAndFlipImage());
    }

    /// <summary>The effect changes the picture: it calls `SWITCH_ICON` when nobody sees the change.</summary>
    IEnumerator WaitAndFlipImage()
    {
        string app = GetCurrentImage();
        AssignRenderer();
        if (Manager.GetTexture(app) is { } texture && ButtonRendererMaterial is { } material)
        {
            SetTextures(material, texture, Manager.GetMaskTexture(), Manager.GetOutlineTexture());
            RefreshRenderer();
        }
        // With a single game there is nothing to change to, so the picture is drawn and the cycle
        // ends.
        if (Apps.Count < 2)
            yield break;
        // A hidden button gives up a frame before the start delay is marked as done. ShowButton
        // and SlideIn both call ShowImage in one go, and the restart would otherwise use up the
        // delay.
        if (!m_IsVisible)
            yield return null;
        if (!m_InitialWaitDone)
        {
            // Set before the wait, so a restart during the delay does not begin it again.
            m_InitialWaitDone = true;
            yield return WaitForSeconds(m_LocationEntry.CycleStartDelayInSecs, Manager.UseUnscaledTime);
        }
        // With a start delay of 5 and a cycle time of 3, the first icon stays about 8 seconds and
        // later ones about 3. The own icon skips this wait, so it stays 5 seconds when first and
        // is otherwise followed at once.
        if (!app.Contains(OwnIcon, StringComparison.OrdinalIgnoreCase))
            yield return WaitForSeconds(m_LocationEntry.AppCycleTimeInSecs, Manager.UseUnscaledTime);
        // Moved before the effect starts, since the effect's SWITCH_ICON draws whatever the index
        // then points to.
        SetNextImageIndex();
        // A cycle time below 1 starts no effect, so the routine ends with the picture unchanged.
        if (m_LocationEntry.AppCycleTimeInSecs >= 1)
            m_CorvelNetworkHubButtonUIEffect.Live?.StartEffect();
    }

    static object WaitForSeconds(float duration, bool isRealtime) => isRealtime ? Wait.RealSeconds(duration) : Wait.Seconds(duration);
}
