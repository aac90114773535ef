/*
 * Saves fifty values round after round, damages the file, starts again and counts what is wrong
 * then. In each round Save writes the round's number, Damage makes one of nine kinds of broken
 * bytes, and after Open the loaded value must be that number again. In every tenth round the
 * backup is damaged too, and then the default of -1 is accepted as well. The damaged bytes must be
 * found kept aside, and saving must work again.
 */
using System.Text;
using Corvel.Engine;
using Corvel.Saving;

/// <summary>Damages the save file in every way that disks, people and kills do, and looks what the next start finds.</summary>
static class SaveDamages
{
    static string Signed => Path.Combine(Paths.Data, "SaveManager/appSaveFile.ssf");
    static string Backup => Path.ChangeExtension(Signed, ".ssfbackup");

    public static int Run(int times)
    {
        string folder = Directory.CreateTempSubdirectory("damages").FullName;
        var random = new System.Random(11);
        int lost = 0;
        int notKept = 0;
        int unusable = 0;
        int bothDamaged = 0;
        int harmless = 0;
        Open(folder);
        Save(0);
        for (int round = 1; round <= times; round++)
        {
            byte[] before = File.ReadAllBytes(Signed);
            Save(round);
            byte[] whole = File.ReadAllBytes(Signed);
            byte[] damaged = Damage(whole, before, round, random);
            bool both = round % 10 == 0;
            File.WriteAllBytes(Signed, damaged);
            if (both)
                File.WriteAllBytes(Backup, Damage(whole, before, round / 10, random));
            // What an earlier round put aside has to go, or it would be taken for this round's.
            File.Delete(Signed + ".damaged");

            Open(folder);
            int found = SaveManager.Instance.Load("value0", -1);
            if (both)
                bothDamaged++;
            if (found != round && !(both && found == -1))
                lost++;
            if (File.Exists(Signed + ".damaged"))
                notKept += File.ReadAllBytes(Signed + ".damaged").AsSpan().SequenceEqual(damaged) ? 0 : 1;
            else if (File.ReadAllBytes(Signed).AsSpan().SequenceEqual(damaged))
                harmless++; // "5." is 5 as well: the signature holds
            else
                notKept++;
            // Shows that saving still works, and leaves a whole file behind, which the next round
            // reads as before.
            Save(round);
            Open(folder);
            if (SaveManager.Instance.Load("value0", -1) != round)
                unusable++;
        }
        Statics.Reset();
        Directory.Delete(folder, true);
        Console.WriteLine(
            $"{times} damaged save files, {bothDamaged} of them with a damaged backup, {harmless} still saying the same: {lost} with wrong values, {notKept} not kept aside, {unusable} after which saving failed"
        );
        return lost + notKept + unusable == 0 ? 0 : 1;
    }

    static void Open(string folder)
    {
        // Without the reset, values could come from memory instead of from the file.
        Statics.Reset();
        Program.Open(folder);
    }

    static void Save(int round)
    {
        for (int i = 0; i < 50; i++)
            SaveManager.Instance.Save("value" + i, round);
        SaveManager.Instance.Save();
    }

    /// <summary>
    /// kind modulo 9 picks the damage, so nine rounds in a row try each once. The bytes in whole
    /// stay as they are; before serves only for its signature.
    /// </summary>
    static byte[] Damage(byte[] whole, byte[] before, int kind, System.Random random)
    {
        int at = random.Next(3, whole.Length - 1);
        switch (kind % 9)
        {
            case 0:
                return whole[..at];
            case 1: // one bit within what is signed: what surrounds it may be written in several ways
                at = random.Next(Text(whole).IndexOf("value", StringComparison.Ordinal), whole.Length - 20);
                byte[] flipped = [.. whole];
                // Only bits 0 to 6 are flipped, so an ASCII character stays one.
                flipped[at] ^= (byte)(1 << random.Next(7));
                return flipped;
            case 2:
                return [.. whole[at..], .. whole[..at]];
            case 3:
                return [];
            case 4:
                return Encoding.UTF8.GetBytes(new string(random.Next(2) == 0 ? '[' : '{', 100_000));
            case 5:
                // The braces match, 20,000 for the nesting and 2 for Signed and the whole, so it
                // is the depth alone that is unusual.
                return Encoding.UTF8.GetBytes(
                    "{\"Signed\":{\"Data\":" + string.Concat(Enumerable.Repeat("{\"a\":", 20_000)) + "1" + new string('}', 20_002)
                );
            case 6: // the signature of the save before
                string old = Text(before);
                string now = Text(whole);
                return Encoding.UTF8.GetBytes(now.Replace(Signature(now), Signature(old), StringComparison.Ordinal));
            case 7: // huge now and then, else noise
                // Kind 7 makes 30 million bytes, kind 16 as many as the save has. The next huge
                // one is 4507, since 507 % 9 is 3 and leads to another case.
                byte[] noise = new byte[kind % 500 == 7 ? 30_000_000 : whole.Length];
                random.NextBytes(noise);
                return noise;
            default:
                return Encoding.UTF8.GetBytes("{\"Signature\":[1],\"Signed\":{\"Data\":[],\"Version\":\"x\"}}");
        }
    }

    static string Text(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    static string Signature(string text)
    {
        // 11 is the length of the name with its quotes. The value lies between the next two
        // quotes, so it must be a string without escaped ones.
        int from = text.IndexOf("\"Signature\"", StringComparison.Ordinal) + 11;
        from = text.IndexOf('"', from) + 1;
        return text[from..text.IndexOf('"', from)];
    }
}
