using Corvel.Attributes;

namespace Corvel.UI;

/// <summary>The style of all screens that have none of their own.</summary>
[ResourcePath("UI/CUIStyle")]
public sealed class CUIStyle : ScriptableSingleton<CUIStyle>
{
    [Authored]
    CUIStyleResource? _styleResource;
    public CUIStyleResource? Style => _styleResource;
}
