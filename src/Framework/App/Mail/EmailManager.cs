namespace Corvel.Email;

/// <summary>Hands a finished mail to the user's own mail program; the user sends it, or not.</summary>
public static class EmailManager
{
    const int LongestAddress = 8000; // longer ones are cut off or refused on the way

    public static void SendEmail(string receivers, string subject, string body)
    {
        string address =
            $"mailto:{Uri.EscapeDataString(receivers)}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}";
        if (address.Length <= LongestAddress && Web.Open(address))
            return;
        string file = Path.Combine(Paths.Data, "Mail.txt");
        if (SafeFile.TryWrite(file, $"To: {receivers}\nSubject: {subject}\n\n{body}"))
            Log.Warning("No mail program was opened. The mail is in " + file);
    }
}
