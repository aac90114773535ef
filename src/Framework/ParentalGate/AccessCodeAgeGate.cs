using Corvel.Attributes;

namespace Corvel.AgeGates;

/// <summary>Asks for the developers' code. The build supplies it; without one the gate stays shut.</summary>
[ResourcePath("Security/AccessCodeAgeGate")]
public sealed class AccessCodeAgeGate : ScriptableSingleton<AccessCodeAgeGate>
{
    [Authored]
    string _accessCode = "";

    public string AccessCode => _accessCode;

    public static void Show(Action onSuccess)
    {
        var gate = new AgeGateBuilder
        {
            ShowLeavingAgeGate = false,
            ChallengeType = AgeGateChallengeType.AccessCode,
            ForceBuilderChallengeType = true,
        };
        gate.Succeeded += onSuccess;
        gate.ShowAgeGate();
    }
}
