namespace Corvel.UI.Components.Text;

/// <summary>A text of the player's language.</summary>
public class LocalizedText : BoundedText
{
    public string DefaultText = "";
    public string LocalizedKey = "";

    protected override void OnStart()
    {
        Initialize();
        RefreshText();
    }

    public virtual void SetKey(string key)
    {
        LocalizedKey = key;
        RefreshText();
    }

    public virtual void RefreshText()
    {
        string text = LocalizedTextUtility.GetLocalizedText(LocalizedKey, LocalizedKey);
        UpdateText(string.IsNullOrEmpty(text) || text == LocalizedKey ? DefaultText : text);
    }
}
