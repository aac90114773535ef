/*
 * Turns a tap on one icon into telemetry and a visit to the store. OnButtonFired checks whether
 * the tap counts, raises ButtonFired, and then opens the store or lets AskGrownUp show an age
 * gate, whose success opens it. The app's code comes from ParentScrollDataItem; SetStore and
 * SetTextures supply the store key and the pictures.
 */
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Downloads.Requests;
using Corvel.Flow;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;

namespace Corvel.CorvelNetwork;

/// <summary>One game of the drawer. A tap leads to its page in the store, behind a question for grown-ups.</summary>
public sealed class CrossPromoItem : Component
{
    const float UsualDpi = 132;

    [Authored]
    UIButton? m_Button;

    [Authored]
    Renderer? m_Image;

    [Authored]
    Renderer? m_Highlight;

    readonly Dictionary<string, object> _storeParameters = [];
    readonly DurationTracker _gateDuration = new();
    Texture? _icon;
    string? _storeKey;

    /// <summary>Tells the game's code, before anything comes of the tap.</summary>
    public event Action<string>? ButtonFired;

    public UIButton? Button => m_Button;

    /// <summary>The tray's entry that bears the game's code.</summary>
    public ScrollDataItem? ParentScrollDataItem { get; set; }

    /// <summary>
    /// A display with 300 dpi gives 300 / 132 = 2.27, rounded down to 2. Without a display, or with
    /// a density of 0, the scale is 1.
    /// </summary>
    public static float ScreenScale =>
        CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { DensityDpi: > 0 and var dpi } ? MathF.Floor(dpi / UsualDpi) : 1;

    string App => ParentScrollDataItem.Live?.ItemID ?? "";

    protected override void OnStart()
    {
        m_Button.Live?.ButtonFiredResponse += OnButtonFired;
        // An entry that was set from outside is kept; otherwise the parent is searched, first for
        // the entry itself and then for a container that refers to one.
        if (ParentScrollDataItem == null && Owner.Parent is { } parent)
            ParentScrollDataItem = parent.Get<ScrollDataItem>() ?? parent.Get<ItemContainer>()?.ScrollDataItem;
    }

    protected override void OnDestroyed()
    {
        m_Button.Live?.ButtonFiredResponse -= OnButtonFired;
        // Drops the subscribers, so that this item no longer holds on to them.
        ButtonFired = null;
    }

    public void SetStore(string? storeKey) => _storeKey = storeKey;

    public void SetTextures(Texture? icon, Texture? mask, Texture? highlight)
    {
        // Stored even when null, unlike the material's texture, which then stays as it was. The
        // tap handler reads this field to tell whether the icon has loaded.
        _icon = icon;
        if (m_Image?.OwnMaterial is { } picture)
        {
            if (icon != null)
                picture.SetTexture("_MainTex", icon);
            if (mask != null)
                picture.SetTexture("_SrcTex", mask);
        }
        if (highlight != null)
            m_Highlight?.OwnMaterial?.SetTexture("_MainTex", highlight);
    }

    // ---- a tap ----

    void OnButtonFired()
    {
        if (CrossPromoDrawer.Present is not { Configuration: { } configuration } drawer)
            return;
        bool isAnswering = FlowManager.Present is { IsBusy: true }; // another finger was first
        // A busy flow blocks the tap in every case; a missing icon does so just when the
        // configuration asks for it.
        if (isAnswering || configuration.DisableAppButtonUntilLoaded && _icon == null)
            return;
        string app = App;
        ButtonFired?.Invoke(app);
        // May be null for an unknown app; the methods below accept that.
        var data = configuration[app];
        TellTap(app, data);
        if (configuration.ShowAgeGate && !drawer.SuppressExitGate)
            AskGrownUp(app, data, configuration, drawer.CurrentLocationName);
        else
            OpenStore(drawer.CurrentLocationName);
    }

    static void TellTap(string app, CrossPromoAppData? data)
    {
        // A creative is calculated when no path is set yet, and the path is read again afterwards.
        if (string.IsNullOrEmpty(data?.TrayIconImagePath))
            data?.CalculateWeightedCreative();
        string path = data?.TrayIconImagePath ?? "";
        if (path.Length > 0)
        {
            // The part before the first underscore serves as the name: "Puzzle_blue" gives
            // "Puzzle". A path without an underscore is used whole.
            DrawerUserActivity.AddTelemetry(DrawerUserActivity.AppName, path.Split('_')[0]);
            DrawerUserActivity.AddTelemetry(DrawerUserActivity.AppNameDetails, path);
        }
        CorvelTelemetry.LogEvent("TapIconCrossPromoDrawer", new() { ["app"] = app });
        DrawerUserActivity.IconTapped(app, path);
    }

    /// <summary>
    /// The location is passed in and captured, because the answer comes later, when the drawer may
    /// have moved to another one.
    /// </summary>
    void AskGrownUp(string app, CrossPromoAppData? data, CrossPromoConfiguration configuration, string location)
    {
        var gate = new AgeGateBuilder { ChallengeType = AgeGateChallengeType.ExitShapeImage };
        gate.Succeeded += () =>
        {
            OpenStore(location);
            // Lets later taps skip the question if the configuration permits it, until the
            // drawer's Disable resets this.
            CrossPromoDrawer.Present?.ShouldSuppressExitGate();
        };
        gate.Closed += TellGateClosed;
        if (configuration.ShowAgeGateImage)
            gate.ChallengeParameters["IMAGE_SHAPE_GATE"] = _icon;
        gate.ChallengeParameters["MESSAGE_DISPLAY_DELAY_DURATION"] = configuration.AgeGateMessageDisplayDelay;
        gate.ChallengeParameters["APP_NAME"] = data?.AppFullTitle;
        var parameters = gate.CreateFlowParameters();
        parameters[AgeGateBuilder.Keys.FiringLocation] = location;
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPoint, "Drawer");
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.EntryPointDetails, location);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.CreativeName, data?.TrayIconImagePath ?? "");
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.AppName, app);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.HubType, "Drawer");
        // Starts the clock that TellGateClosed reads, so it has to run before the gate is shown.
        _gateDuration.Begin();
        AgeGateTelemetry.OpenExitGate();
        gate.ShowAgeGate(parameters);
    }

    void TellGateClosed(AgeGateChallengeResult result)
    {
        // Reason and duration are added before CloseExitGate reports the closing.
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.CloseReason, result.ToString().ToUpperInvariant());
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.Duration, _gateDuration.CurrentTimeElapsed().ToString(CultureInfo.InvariantCulture));
        AgeGateTelemetry.CloseExitGate();
    }

    void OpenStore(string location)
    {
        // With prefix "P", tiers "A" and "B" and location "Shop" the token is
        // "P_A_B_Ico_Dra_Shop".
        string token = string.Format(
            CultureInfo.InvariantCulture,
            "{0}_{1}_{2}_{3}_{4}",
            CorvelNetworkService.CampaignTokenPrefix,
            CorvelNetworkUser.PlayerTierByLocale,
            CorvelNetworkUser.PlayerSpendingTier,
            "Ico_Dra",
            location
        );
        // The dictionary is reused between taps, so old entries go first.
        _storeParameters.Clear();
        _storeParameters["utm_campaign"] = token;
        _storeParameters["utm_medium"] = "Ico";
        _storeParameters["utm_source"] = "Drawer";
        DrawerUserActivity.PromptStore(token);
        DrawerUserActivity.OpenCNPromptDrawer();
        // Without a store key no page opens, although the prompt has been reported by then.
        if (!string.IsNullOrEmpty(_storeKey))
            CorvelNetworkService.Distributor?.OpenProductPage(_storeKey, _storeParameters);
    }
}
