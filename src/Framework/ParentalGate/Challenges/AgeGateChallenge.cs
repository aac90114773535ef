using System.Globalization;
using Corvel.Extensions;

namespace Corvel.AgeGates;

public enum AgeGateChallengeResponse
{
    None,
    Fail,
    Success,
    Retry,
}

/// <summary>A challenge with one right answer.</summary>
public interface IAnswerableChallenge
{
    string Answer { get; }
}

public interface IAgeGateChallengeUI
{
    AgeGateViewUi? UI { get; set; }
    void DisableUI();
    void EnableUI();
}

/// <summary>The question of a gate: it makes it, shows its parts of the screen and judges the answers.</summary>
public abstract class AgeGateChallenge : IAgeGateChallengeUI
{
    public const int DefaultMinAge = 0;
    public const int DefaultMaxAge = 114;
    public const string ChangeToLayer = "ChangeToLayer";

    /// <summary>The result is shown as long as the gate says.</summary>
    public const float GateDelay = -1;

    readonly DateTime _startTime;

    protected AgeGateChallenge(AgeGateViewUi? ui)
    {
        Reset(); // without the screen: those who need it wait for it
        UI = ui;
        _startTime = Time.UtcNow;
    }

    public virtual AgeGateViewUi? UI { get; set; }
    public int AttemptsCount { get; protected set; }
    public int FailedAttemptsCount { get; protected set; }

    /// <summary>So many wrong answers end the gate.</summary>
    public virtual int MaxRetryCount { get; set; } = 2;
    public string? Prompt { get; protected set; }
    public string? Title { get; protected set; } = "";
    public string? TopTitle { get; protected set; }
    public string? MiddleTitle { get; protected set; }
    public float MessageDisplayDelayDuration { get; protected set; } = GateDelay;

    public virtual bool EnableResetInputButton => false;
    public virtual bool EnableOkButton => false;

    /// <summary>Every key may complete the answer.</summary>
    public virtual bool ChallengeOnButtonPress => true;

    /// <summary>Negative: no limit.</summary>
    public virtual int MaxInputLength => -1;

    public abstract void DisableUI();
    public abstract void EnableUI();

    /// <summary>Asks something new.</summary>
    public abstract void Reset();
    public abstract bool IsValidResponse(string answer);

    public virtual void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        AttemptsCount++;
        var response = AgeGateChallengeResponse.Success;
        if (!IsValidResponse(answer))
            response = ++FailedAttemptsCount < MaxRetryCount ? AgeGateChallengeResponse.Retry : AgeGateChallengeResponse.Fail;
        AgeGateTelemetry.AddProperty(
            AgeGateTelemetry.Duration,
            ((int)(Time.UtcNow - _startTime).TotalSeconds).ToString(CultureInfo.InvariantCulture)
        );
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.Attempts, AttemptsCount.ToString(CultureInfo.InvariantCulture));
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.AttemptResult, response == AgeGateChallengeResponse.Success ? "Succeed" : "Failed");
        AgeGateTelemetry.AttemptAgeGate();
        onResponse(response);
    }

    protected static string Localized(string key) => AgeGateUtilities.GetLocalizedText(key, key);

    protected static void SetGateType(string name) => AgeGateTelemetry.AddProperty(AgeGateTelemetry.GateType, name);

    /// <summary>For screens that are drawn in front of everything else.</summary>
    protected static void MoveToLayer(AgeGateViewUi? screen, Dictionary<string, object?>? parameters)
    {
        if (parameters?.GetOrNull<string>(ChangeToLayer) is { Length: > 0 } name)
            ChangeLayers(screen, name);
    }

    public static void ChangeLayers(AgeGateViewUi? screen, string layerName)
    {
        int layer = Layers.ByName(layerName);
        if (layer < 0)
            Log.Error($"\"{layerName}\" can't be found at the correct position in your list of layers. Please add it at position 31.");
        else if (screen != null)
        {
            screen.Owner.SetLayer(layer, true);
            ShowThroughCameraOf(layer, screen);
        }
    }

    /// <summary>A canvas is seen by one camera, whatever the layers of its parts.</summary>
    static void ShowThroughCameraOf(int layer, AgeGateViewUi screen)
    {
        if (
            screen.GetInParents<WidgetCanvas>(true) is not { } canvas
            || Camera.AllEnabled.LastOrDefault(camera => camera.Mask.Has(layer)) is not { } camera
        )
            return;
        canvas.Owner.Layer = layer;
        canvas.Camera = camera;
    }
}
