using System.Globalization;

namespace Corvel.Platforms;

/// <summary>Hands a letter to the user's mail program; the user sends it, or not.</summary>
public static class EmailManager
{
    const string Folder = "Mail";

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
        string to = string.Join(',', (receivers ?? "").Split(',', ';').Select(r => Uri.EscapeDataString(r.Trim())));
        if (Web.Open($"mailto:{to}?subject={Uri.EscapeDataString(subject ?? "")}&body={Uri.EscapeDataString(text)}"))
            return;
        string name = string.Create(CultureInfo.InvariantCulture, $"{Time.LocalNow:yyyy-MM-dd_HH-mm-ss}.txt");
        string file = Path.Combine(Paths.Data, Folder, name);
        SafeFile.Write(file, System.Text.Encoding.UTF8.GetBytes($"{receivers}\n{subject}\n\n{text}\n"));
        Log.Info($"A letter lies in {file}");
    }
}
