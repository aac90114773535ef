/*
 * Checks that saved values survive restarts, damaged files, full disks and the move from older
 * formats. SaveManager has two stores: keys added with AddEncryptedKey go to a signed file with a
 * backup beside it, the others to Preferences. Restart destroys the manager's object, and the next
 * use of Instance builds a new one that reads from disk. Time passes only through the host, so
 * writing that happens by itself needs host.Seconds.
 */
using System.Text;
using Corvel.Saving;
using Corvel.Saving.FileStorage;
using Corvel.UserData;

namespace Corvel.Framework.Tests.Services;

public sealed class SavingTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static string Signed => Path.Combine(Paths.Data, "SaveManager/appSaveFile.ssf");

    /// <summary>What the next start of the game finds.</summary>
    void Restart()
    {
        // Destroyed at once, so that the next line already gets a new manager. The new one does
        // not know the encrypted keys, so they are added again before anything is loaded.
        EngineObject.DestroyNow(SaveManager.Instance.Owner);
        SaveManager.Instance.AddEncryptedKey("box");
        SaveManager.Instance.AddEncryptedKey("age");
        SaveManager.Instance.AddEncryptedKey("size");
    }

    [Fact]
    public void Values_keep_their_kind_in_both_stores()
    {
        var saves = SaveManager.Instance;
        // Not yet an encrypted key, so the value lands in Preferences. After the restart it is
        // one, and by the end of the test it must have left Preferences.
        saves.Save("age", 5);
        Restart();
        saves = SaveManager.Instance;
        saves.Save("size", 0.1f);
        saves.Save("box", "blue \u00e9 \"1\"");
        saves.Save("sound", true);
        saves.Save();
        Restart();
        saves = SaveManager.Instance;
        Assert.Equal(
            (5, 0.1f, "blue \u00e9 \"1\"", true),
            (saves.Load("age", 0), saves.Load("size", 0f), saves.Load("box", ""), saves.Load("sound", false))
        );
        Assert.False(Preferences.Has("age"));
        // "sound" holds a bool. Asked for as a string, it gives the fallback, just like a key that
        // is missing.
        Assert.Equal(("none", "none"), (saves.Load("missing", "none"), saves.Load("sound", "none")));
        saves.Overrides["age"] = "7";
        Assert.Equal(7, saves.Load("age", 0));
        // Removing a value also ends its key's place among the encrypted ones, so "red" goes to
        // Preferences.
        saves.Remove("box");
        saves.Save("box", "red");
        Assert.True(Preferences.Has("box"));
    }

    [Fact]
    public void A_value_reaches_the_disk_by_itself()
    {
        Restart();
        SaveManager.Instance.Save("box", "green");
        // There is no call of Save() without arguments here: three seconds of game time have to
        // bring the value to disk.
        host.Seconds(3);
        Assert.Contains("green", File.ReadAllText(Signed));
        var written = File.GetLastWriteTimeUtc(Signed);
        // The same value again is no change, so the file must not be written a second time.
        SaveManager.Instance.Save("box", "green");
        host.Seconds(3);
        Assert.Equal(written, File.GetLastWriteTimeUtc(Signed));
    }

    [Fact]
    public void Damaged_files_give_way_to_the_backup()
    {
        Restart();
        // A fixed seed makes a failing round repeatable.
        var random = new System.Random(3);
        for (int round = 0; round < 300; round++)
        {
            SaveManager.Instance.Save("age", round);
            SaveManager.Instance.Save();
            byte[] bytes = File.ReadAllBytes(Signed);
            // The upper bound is exclusive, so bytes[at] exists and a cut at this place loses at
            // least the last byte.
            int at = random.Next(3, bytes.Length);
            // Five kinds of damage in turn: cut short, one flipped bit, nesting far too deep,
            // empty, and the two halves swapped.
            bytes = (round % 5) switch
            {
                0 => bytes[..at],
                1 => [.. bytes[..at], (byte)(bytes[at] ^ (1 << random.Next(7))), .. bytes[(at + 1)..]],
                2 => Encoding.UTF8.GetBytes(new string('[', 100000)),
                3 => [],
                _ => [.. bytes[at..], .. bytes[..at]],
            };
            File.WriteAllBytes(Signed, bytes);
            Restart();
            // The value of this very round is expected, so the backup must be as recent as the
            // damaged file. A backup one save behind would give round - 1.
            Assert.Equal(round, SaveManager.Instance.Load("age", -1));
        }
        // With both files spoiled only the fallback is left, but the next save must work again.
        File.WriteAllText(Signed, "x");
        File.WriteAllText(Path.ChangeExtension(Signed, ".ssfbackup"), "{}");
        Restart();
        Assert.Equal(-1, SaveManager.Instance.Load("age", -1));
        SaveManager.Instance.Save("age", 6);
        SaveManager.Instance.Save();
        Restart();
        Assert.Equal(6, SaveManager.Instance.Load("age", -1));
    }

    [Fact]
    public void On_a_full_disk_the_backup_of_a_damaged_file_stays()
    {
        Restart();
        SaveManager.Instance.Save("age", 5);
        SaveManager.Instance.Save();
        File.WriteAllText(Signed, "x");
        // A folder with the name of the new file makes writing fail as a full disk would.
        string room = Directory.CreateDirectory(Signed + ".new").FullName; // where a new one would be written
        Restart();
        Assert.Equal(5, SaveManager.Instance.Load("age", -1));
        SaveManager.Instance.Save("box", "red");
        SaveManager.Instance.Save();
        Restart();
        // The failed save lost "box", but it must not have touched the backup, now the only good
        // copy of "age".
        Assert.Equal((5, ""), (SaveManager.Instance.Load("age", -1), SaveManager.Instance.Load("box", "")));
        Directory.Delete(room);
        SaveManager.Instance.Save("box", "red");
        SaveManager.Instance.Save();
        Restart();
        Assert.Equal((5, "red"), (SaveManager.Instance.Load("age", -1), SaveManager.Instance.Load("box", "")));
    }

    [Fact]
    public void A_full_disk_is_reported_once_until_it_takes_files_again()
    {
        Restart();
        // One file for each store. Both are blocked, so two lines are expected: one per file,
        // however often writing is tried in the 12 seconds.
        string[] files = [Signed, Path.Combine(Paths.Data, "preferences.tsv")];
        for (int round = 0; round < 2; round++)
        {
            List<string> lines = [];
            void Hear(string text, string trace, LogLevel level) => lines.Add(text);
            Log.Written += Hear;
            var rooms = files.Select(f => Directory.CreateDirectory(f + ".new")).ToArray(); // where new ones would be written
            // The values differ from round to round, so there is something new to write each time.
            SaveManager.Instance.Save("box", "red" + round);
            Preferences.Set("sound", round);
            host.Seconds(12);
            Log.Written -= Hear;
            Assert.Equal(2, lines.Count);
            Array.ForEach(rooms, r => r.Delete());
            // With the way free, these seconds let both files be written. That success is what
            // allows the second round to report again.
            host.Seconds(4);
        }
    }

    [Fact]
    public void A_value_that_is_no_number_spoils_no_others()
    {
        Restart();
        foreach (float odd in (float[])[float.NaN, float.PositiveInfinity, -0f, float.MaxValue, float.Epsilon])
        {
            SaveManager.Instance.Save("age", 5);
            SaveManager.Instance.Save("size", odd);
            // A lone surrogate has no valid UTF-8 form. It is saved beside the number to show that
            // "age" survives that too.
            SaveManager.Instance.Save("box", "blue \ud800");
            SaveManager.Instance.Save();
            Restart();
            // NaN and infinity come back as the fallback 2. Finite values, down to the smallest
            // float, come back as they were.
            Assert.Equal((5, float.IsFinite(odd) ? odd : 2), (SaveManager.Instance.Load("age", 0), SaveManager.Instance.Load("size", 2f)));
        }
    }

    [Fact]
    public void Nothing_is_signed_with_keys_that_could_not_be_stored()
    {
        string keys = Path.Combine(Paths.Settings, "Device");
        Directory.CreateDirectory(Paths.Settings);
        // A file where the folder for the keys belongs keeps them from being stored. Signing
        // anyway would leave a file that no later start could check.
        File.WriteAllText(keys, "in the way");
        Restart();
        SaveManager.Instance.Save("age", 5);
        SaveManager.Instance.Save();
        Assert.False(File.Exists(Signed));
        File.Delete(keys);
        // The value was still held in memory, so a second try is enough once the way is free.
        SaveManager.Instance.Save();
        // Forgets the state in memory, so the 5 can be read only with keys that came from disk.
        // The paths have to be set again before the first use of SaveManager.
        Statics.Reset();
        Paths.Use(host.DataFolder);
        SaveManager.Instance.AddEncryptedKey("age");
        Assert.Equal(5, SaveManager.Instance.Load("age", 0));
        Assert.NotEmpty(Directory.GetFiles(keys));
        // Unix file modes are not supported on Windows, where the call would throw.
        if (OperatingSystem.IsWindows())
            return;
        foreach (string file in Directory.GetFiles(keys))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    [Fact]
    public void Old_files_move_over_once()
    {
        var old = new EncryptedSaveFile("SaveManager", "appSaveFile");
        old.Save("age", 4);
        Restart();
        Assert.Equal(4, SaveManager.Instance.Load("age", 0));
        Assert.False(File.Exists(old.FilePath));
        SaveManager.Instance.Save("age", 5);
        SaveManager.Instance.Save();
        // An old file that turns up after the move must not replace the newer value.
        File.WriteAllText(old.FilePath, "{}");
        Restart();
        Assert.Equal(5, SaveManager.Instance.Load("age", 0));

        EncryptedPreferences.SetValue("AB", "x");
        Assert.Equal("x", EncryptedPreferences.GetValue("AB"));
        Assert.Null(EncryptedPreferences.GetValue("CD"));
    }

    [Theory]
    [InlineData("FFFFFFFFFFFFFFFF", "FFFFFFFFFFFFFFFF", "278B27E42E2F0D49")]
    [InlineData("88BCA90E90875A7F0F79C384627BAFB2", "0000000000000000", "2269552AB0F85CA6")]
    public void Old_values_are_read_on_every_system(string key, string text, string cipher)
    {
        byte[] secret = Convert.FromHexString(key);
        byte[] encrypted = Rc2.Encrypt(Convert.FromHexString(text), secret, new byte[8]);
        // RC2 works on blocks of 8 bytes, so the first 16 hex digits are the first block. The
        // known result shows that the cipher agrees with others, and decrypting shows that it
        // agrees with itself.
        Assert.Equal(cipher, Convert.ToHexString(encrypted)[..16]);
        Assert.Equal(text, Convert.ToHexString(Rc2.Decrypt(encrypted, secret, new byte[8])));
    }

    [Fact]
    public void A_failing_handler_does_not_end_saving()
    {
        host.Expect("handler");
        Restart();
        SaveManager.Instance.SaveImpl += () => throw new InvalidOperationException("handler");
        SaveManager.Instance.Save();
        SaveManager.Instance.Save("age", 3);
        // These two reach the manager by the way meant for other threads. Nothing calls Save()
        // after them, so pausing the app has to collect and write them before the restart.
        SaveManager.Instance.SaveThreadSafe("late", 1);
        SaveManager.Instance.SaveThreadSafe("later", 2);
        App.SetPaused(true);
        Restart();
        Assert.Equal(
            (3, 1, 2),
            (SaveManager.Instance.Load("age", 0), SaveManager.Instance.Load("late", 0), SaveManager.Instance.Load("later", 0))
        );
        App.SetPaused(false);
    }

    [Fact]
    public void The_player_keeps_a_secret_name()
    {
        SaveManager.Instance.Save("CorvelNetwork", "{\"CorvelID\": \"abc\", \"x\": 1}");
        Assert.Equal(("abc", false), (CorvelUserData.Instance.PrivateId, CorvelUserData.Instance.NewPrivateId));
        // Takes away the stored name and then the one in memory, so that the next reading starts
        // from the saved values alone.
        CorvelUserData.RemovePrivateId();
        CorvelUserData.Instance.Clear();
        SaveManager.Instance.AddEncryptedKey(CorvelUserData.PrivateSaveKey);
        SaveManager.Instance.Save(CorvelUserData.PrivateSaveKey, "def");
        // Reading the name also takes its key out of the encrypted ones.
        Assert.Equal(
            ("def", false),
            (CorvelUserData.Instance.PrivateId, SaveManager.Instance.ContainsEncryptedKey(CorvelUserData.PrivateSaveKey))
        );
        CorvelUserData.RemovePrivateId();
        CorvelUserData.Instance.Clear();
        // With nothing stored, a new name of 36 characters is made and marked as new. It must not
        // show up in any line of the log.
        Assert.True(CorvelUserData.Instance is { NewPrivateId: true, PrivateId.Length: 36 });
        Assert.DoesNotContain(host.Lines, l => l.Text.Contains(CorvelUserData.Instance.PrivateId));
    }
}
