using System.Globalization;
using Corvel.UI.Dialogs;
using Corvel.WebViews;

namespace Corvel.Platforms;

/// <summary>Hands a letter to the user's mail program; the user sends it, or not.</summary>
public static class EmailManager
{
    const string Folder = "Mail";
    const int LongestAddress = 8000; // longer ones are cut off or refused on the way

    /// <summary>
    /// Without a mail program the letter lies as a text file in the data folder. No mail program takes a file from an address: its place
    /// stands below the text instead.
    /// </summary>
    public static void SendEmail(
        string? receivers,
        string? subject,
        string? body,
        bool hasAttachment = false,
        string? attachmentPath = null,
        string? attachmentName = null,
        string? attachmentMimeType = null,
        bool isHtml = false
    )
    {
        string text = hasAttachment ? $"{body}\n\n{attachmentName}: {attachmentPath}" : body ?? "";
        string address = $"mailto:{To(receivers)}subject={Uri.EscapeDataString(subject ?? "")}&body={Uri.EscapeDataString(text)}";
        void Keep() => KeepAsFile($"{receivers}\n{subject}\n\n{text}\n");
        if (address.Length > LongestAddress)
            Keep();
        else
            Web.Open(address, Keep);
    }

    /// <summary>Only one receiver stands before the question mark: an address with a list there is no valid one.</summary>
    static string To(string? receivers)
    {
        var all = (receivers ?? "")
            .Split([',', ';'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(r => Uri.EscapeDataString(r).Replace("%40", "@", StringComparison.Ordinal))
            .ToList();
        string others = string.Join(',', all.Skip(1));
        return $"{all.FirstOrDefault()}?{(others.Length > 0 ? $"to={others}&" : "")}";
    }

    static void KeepAsFile(string letter)
    {
        string name = string.Create(CultureInfo.InvariantCulture, $"{Time.LocalNow:yyyy-MM-dd_HH-mm-ss}.txt");
        string file = Path.Combine(Paths.Data, Folder, name);
        bool isKept = SafeFile.TryWrite(file, letter);
        var dialog = new DialogBuilder
        {
            MessageText = isKept ? $"{GamePages.Localized("MAIL_KEPT")}\n{file}" : GamePages.Localized("MAIL_LOST"),
            ConfirmButtonText = GamePages.Localized(DialogBuilder.ConfirmText),
        };
        dialog.Confirmed += DialogBuilder.Close;
        dialog.ShowDialog();
    }
}
