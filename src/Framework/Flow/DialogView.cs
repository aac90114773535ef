/*
 * Fills a dialog from the parameters it is opened with. Waking clears its texts, and loading then
 * writes only those that are not empty, so an absent parameter leaves its text blank. With
 * IS_LOCALIZED set, each parameter is taken as a key to translate.
 */
using Corvel.Localization.Services;

namespace Corvel.Flow.Views;

/// <summary>A title, a message, two buttons.</summary>
public class DialogView : View
{
    [Authored]
    public SceneText? Title;

    [Authored]
    public SceneText? Message;

    [Authored]
    public SceneText? SingleMessage;

    [Authored]
    public SceneText? YesButton;

    [Authored]
    public SceneText? NoButton;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var text in (SceneText?[])[Title, Message, SingleMessage, YesButton, NoButton])
            ClearText(text);
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        bool isLocalized = parameters?.GetValueOrDefault("IS_LOCALIZED") is true;
        // The text is its own fallback: a key without a translation shows as it is.
        string Read(string key) =>
            GetText(parameters, key) is { Length: > 0 } text && isLocalized ? GetLocalizedText(text, text) : GetText(parameters, key);
        string title = Read("TITLE");
        string message = Read("MESSAGE");
        // True when both are there or both are missing. A message "Hi" without a title makes it
        // false, and "Hi" goes to SingleMessage; the sum there has only one part that is not
        // empty.
        if (title.Length == 0 == (message.Length == 0))
        {
            SetText(Title, title);
            SetText(Message, message);
        }
        else
            SetText(SingleMessage, title + message);
        SetText(YesButton, Read("YES_BUTTON"));
        SetText(NoButton, Read("NO_BUTTON"));
    }

    /// <summary>
    /// Turns a written backslash and n into a line break; a value that is no string counts as
    /// empty.
    /// </summary>
    public virtual string GetText(Dictionary<string, object?>? parameters, string key) =>
        (parameters?.GetValueOrDefault(key) as string ?? "").Replace("\\n", "\n");

    public virtual void SetText(SceneText? textMesh, string text)
    {
        if (textMesh != null && text.Length > 0)
            textMesh.Text = text;
    }

    public static string GetLocalizedText(string key, string defaultValue) =>
        CoreServices.Get<ILocalizationService>()?.GetText(key, defaultValue) ?? defaultValue;

    public static void ClearText(SceneText? textMesh) => textMesh.Live?.Text = "";
}
