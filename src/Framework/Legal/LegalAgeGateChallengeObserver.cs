using System.Globalization;
using Corvel.AgeGates;

namespace Corvel.Legal;

/// <summary>Reports how the gate before the notice is answered.</summary>
public class LegalAgeGateChallengeObserver : IAgeGateChallengeObserver
{
    public const string ContextID = "Eula";

    int _attemptCount;
    string _lastAttemptInput = "";
    DateTime _firstPresented;

    public required string InstructionKey { get; init; }

    Dictionary<string, string> Facts(AgeGate gate) =>
        new()
        {
            ["gate_type"] = ContextID,
            ["gate_value_shown"] = gate.Challenge?.Prompt ?? "",
            ["math_type"] = gate.ChallengeType.ToString(),
            ["text_string_id"] = InstructionKey,
        };

    public void OnChallengePresented(AgeGate gate)
    {
        _lastAttemptInput = "";
        if (_attemptCount > 0)
            return;
        _firstPresented = Time.UtcNow;
        LegalPopupTelemetry.LogEvent("OpenMathGate", Facts(gate));
    }

    public void OnChallengeAttempted(AgeGate gate, string answer)
    {
        _lastAttemptInput = answer;
        _attemptCount++;
    }

    public void OnChallengeResponseReceived(AgeGate gate, AgeGateChallengeResponse response)
    {
        var attempt = Facts(gate);
        attempt["gate_value_input"] = _lastAttemptInput;
        attempt["attempt_count"] = _attemptCount.ToString(CultureInfo.InvariantCulture);
        attempt["attempt_success"] = response == AgeGateChallengeResponse.Success ? "TRUE" : "FALSE";
        LegalPopupTelemetry.LogEvent("AttemptMathGate", attempt);
        if (response is not (AgeGateChallengeResponse.Fail or AgeGateChallengeResponse.Success))
            return;
        var close = Facts(gate);
        close["close_reason"] = response.ToString();
        close["duration"] = ((int)(Time.UtcNow - _firstPresented).TotalSeconds).ToString(CultureInfo.InvariantCulture);
        LegalPopupTelemetry.LogEvent("CloseMathGate", close);
    }
}
