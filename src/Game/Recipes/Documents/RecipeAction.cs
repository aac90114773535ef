using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Something that happens to a thing at a moment of a step.</summary>
public class RecipeAction
{
    public enum eActionTime
    {
        START,
        END,
        DESTROY,
        DISPLAY_COMPLETED,
    }

    public const string ACTION_COPY_KEY = "Copy";
    public const string ACTION_RESET_KEY = "Reset";
    public const string ACTION_UPDATE_STATE_KEY = "UpdateState";
    public const string ACTION_DESTROY_KEY = "Destroy";
    public const string ACTION_CUSTOM_KEY = "Custom";
    public const string ACTION_TIME = "actionTime";

    readonly string m_ActionType;
    string m_ItemId;
    readonly eActionTime m_ActionTime;

    public RecipeAction(XElement element)
    {
        m_ActionType = element.Text("type") ?? "";
        m_ItemId = element.Text("itemID") ?? "";
        if (element.Text(ACTION_TIME) is not { } time)
            return;
        string name = BakingEnums.AssetNameToEnum(time);
        m_ActionTime =
            Enum.TryParse(name, out eActionTime found) && Enum.IsDefined(found)
                ? found
                : throw new FormatException($"<{element.Name}> {ACTION_TIME}=\"{time}\" is no moment of a step.");
    }

    public string ActionType => m_ActionType;
    public string ItemID
    {
        get => m_ItemId;
        set => m_ItemId = value;
    }
    public eActionTime ActionTime => m_ActionTime;
}
