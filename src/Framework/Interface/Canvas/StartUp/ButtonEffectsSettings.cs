using System.Collections;

namespace Corvel.UI;

/// <summary>Settings for all buttons with one ID.</summary>
public class ButtonEffectsSettings
{
    public static class Keys
    {
        public const string FlowAction = "FlowAction";
        public const string UseAgeGate = "UseAgeGate";
    }

    readonly bool? _useAgeGate;
    public string FlowAction { get; } = "";

    public ButtonEffectsSettings(Hashtable content)
    {
        if (content.ContainsKey(Keys.FlowAction))
            FlowAction = content[Keys.FlowAction] as string ?? "";
        if (content.ContainsKey(Keys.UseAgeGate))
            _useAgeGate = (bool?)content[Keys.UseAgeGate];
    }

    /// <summary>Leaves the button's own choice where nothing is said.</summary>
    public void UseAgeGate(ref bool useAgeGate) => useAgeGate = _useAgeGate ?? useAgeGate;
}
