/*
 * Checks the services around the game: paths, preferences, the device's identity, the claim on a
 * folder, opening addresses, the locale and web requests. Each test gets a fresh TestHost, whose
 * DataFolder is the disk it works on, and host.Frame or host.Seconds drives work that is finished
 * later. Much of the tested state is static, such as the current folder, Web.Opened and
 * environment variables, so tests set what they need first. Tests that lean on Linux paths or
 * programs return early on other systems.
 */
using System.Net;

namespace Corvel.Engine.Tests.Services;

public sealed class ServiceTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// "%2e%2e" is ".." in escaped form, so the third path climbs out of the folder once decoded.
    /// Backslashes and drive letters must be refused on systems where they are ordinary characters
    /// too, and an empty path names nothing.
    /// </summary>
    [Theory]
    [InlineData("a/b.png", true)]
    [InlineData("../a", false)]
    [InlineData("a/%2e%2e/%2e%2e/b", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("C:\\x", false)]
    [InlineData("a\\..\\..\\b", false)]
    [InlineData("", false)]
    public void Paths_of_others_stay_below_their_folder(string path, bool allowed) =>
        Assert.Equal(allowed, Paths.TryJoin(host.DataFolder, path, out _));

    [Fact]
    public void Preferences_keep_their_type_and_come_back()
    {
        Preferences.Set("n", 3);
        Preferences.Set("f", 0.1f);
        // The tab and the line break are the separators of the file itself, so they only come back
        // if they are escaped on writing.
        Preferences.Set("Größe\t1", "a\nb");
        // A value asked for as another type gives the caller's default, without conversion: "f"
        // holds 0.1, so GetInt returns 7.
        Assert.Equal((3, 7, "x"), (Preferences.GetInt("n"), Preferences.GetInt("f", 7), Preferences.GetText("n", "x")));
        Preferences.Save();
        string file = File.ReadAllText(Path.Combine(host.DataFolder, "preferences.tsv"));
        Restart();
        Assert.Equal(
            (3, 0.1f, "a\nb", typeof(float)),
            (Preferences.GetInt("n"), Preferences.GetFloat("f"), Preferences.GetText("Größe\t1"), Preferences.TypeOf("f"))
        );
        Assert.Contains("i\t3", file);
    }

    /// <summary>
    /// Imitates a new start of the program within one process. The statics are reset first and the
    /// folder is named again afterwards, so values read later must come from disk.
    /// </summary>
    void Restart()
    {
        Statics.Reset();
        Paths.Use(host.DataFolder);
    }

    [Fact]
    public void Damaged_and_locked_preferences_lose_nothing()
    {
        string file = Path.Combine(host.DataFolder, "preferences.tsv");
        // A fixed seed cuts the text at the same places in every run.
        var random = new System.Random(3);
        for (int round = 0; round < 60; round++)
        {
            Preferences.Set("boxes", round);
            Preferences.Set("name", $"Mia {round}");
            Preferences.Save();
            string text = File.ReadAllText(file);
            int at = random.Next(text.Length);
            // Four kinds of damage take turns: emptied, cut short, altered at equal length, and
            // filled with zero characters. The third still reads as well-formed text, so only a
            // check of the content can notice it. The values just saved must come back each time,
            // which takes a second copy outside this file.
            File.WriteAllText(
                file,
                (round % 4) switch
                {
                    0 => "",
                    1 => text[..at],
                    2 => text.Replace("Mia", "Mio"),
                    _ => new string('\0', at),
                }
            );
            Restart();
            Assert.Equal((round, $"Mia {round}"), (Preferences.GetInt("boxes"), Preferences.GetText("name")));
        }

        // Something else stands at the file's place for a while: neither the old values nor the new one may go.
        Preferences.Set("boxes", 8);
        Preferences.Save();
        Restart();
        // FileShare.None shuts out every other handle, so reading has to do without this file, and
        // saving "age" cannot replace it yet.
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Equal(8, Preferences.GetInt("boxes"));
            Preferences.Set("age", 5);
            host.Seconds(4);
        }
        // Save is not called again: the value set during the lock has to reach the disk by itself
        // once the file is free.
        host.Seconds(4);
        Restart();
        Assert.Equal((8, 5, "Mia 59"), (Preferences.GetInt("boxes"), Preferences.GetInt("age"), Preferences.GetText("name")));
    }

    [Fact]
    public void The_identity_that_signs_the_saves_outlives_a_file_that_another_program_holds()
    {
        string identity = Device.Identifier;
        string file = Directory.GetFiles(Path.Combine(Paths.Settings, "Device")).Single();
        Restart();
        var held = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        // Lets go after 200 ms, once. Identifier must wait that long instead of making a new
        // identity; "using" also keeps the timer from being collected before it fires.
        using var letGo = new Timer(_ => held.Dispose(), null, 200, Timeout.Infinite);
        Assert.Equal(identity, Device.Identifier);
    }

    [Fact]
    public void A_refused_folder_gives_way_to_a_temporary_one()
    {
        string inTheWay = Path.Combine(host.DataFolder, "file");
        File.WriteAllText(inTheWay, "");
        string dangling = Path.Combine(host.DataFolder, "link");
        File.CreateSymbolicLink(dangling, Path.Combine(host.DataFolder, "none", "none"));
        // Three ways for a folder to be impossible: a file has its name, a link points to a place
        // whose parent is missing, and its parent is a file. Each must leave a reason in Refusal
        // and still give a Data folder that can be written.
        foreach (string folder in (string[])[inTheWay, dangling, Path.Combine(inTheWay, "below")])
        {
            Paths.Use(folder);
            Assert.NotNull(Paths.Refusal);
            Assert.True(SafeFile.TryWrite(Path.Combine(Paths.Data, "a"), "x") && Directory.Exists(Paths.Settings));
        }
        string used = Paths.Data;
        Paths.DeleteTemporary();
        Assert.False(Directory.Exists(used));
        Paths.Use(host.DataFolder);
        // A usable folder clears the refusal left by the earlier ones.
        Assert.Null(Paths.Refusal);
    }

    [Fact]
    public void A_full_disk_is_told_from_a_shut_one()
    {
        if (!OperatingSystem.IsLinux())
            return;
        Exception Refusal(string path) => Record.Exception(() => File.WriteAllText(path, "x"));
        // Writing to /dev/full fails with "no space left on device", while boot_id refuses to be
        // written at all. Only the first may count as full.
        Assert.Equal((true, false), (SafeFile.IsFull(Refusal("/dev/full")), SafeFile.IsFull(Refusal("/proc/sys/kernel/random/boot_id"))));
    }

    [Fact]
    public void A_file_in_the_place_of_a_folder_is_set_aside()
    {
        string folder = Path.Combine(host.DataFolder, "other");
        string settings = Path.Combine(folder, "Settings");
        Directory.CreateDirectory(folder);
        File.WriteAllText(settings, "mine");
        Paths.Use(folder);
        Assert.True(Directory.Exists(Paths.Settings));
        // The file that stood in the way is renamed and keeps its content, because it may belong
        // to the user.
        Assert.Equal("mine", File.ReadAllText(settings + ".file"));
        Paths.Use(host.DataFolder);
    }

    [Fact]
    public void What_a_read_only_folder_holds_is_still_there()
    {
        const string ReadOnly = "/proc/sys/kernel/random"; // for everybody
        if (!OperatingSystem.IsLinux())
            return;
        Paths.Use(ReadOnly);
        Assert.NotNull(Paths.Refusal);
        // boot_id stays the same until the machine restarts, so both reads can be compared. The
        // second goes through the temporary folder, which must therefore show what the refused one
        // holds.
        Assert.Equal(File.ReadAllText(ReadOnly + "/boot_id"), File.ReadAllText(Path.Combine(Paths.Data, "boot_id")));
        Paths.DeleteTemporary();
    }

    [Fact]
    public void A_second_game_calls_the_first_unless_that_is_closing()
    {
        // Counts the calls, so one that arrives before the Wait below is not lost.
        using var called = new SemaphoreSlim(0);
        var first = FolderClaim.Take(host.DataFolder)!;
        first.Called += () => called.Release();
        for (int i = 0; i < 2; i++)
        {
            Assert.Null(FolderClaim.Await(host.DataFolder, out bool hasAnswered));
            Assert.True(hasAnswered && called.Wait(5000));
        }
        // From here on the first claim counts as closing: Await must not call it but wait until it
        // is disposed, some 300 ms later, and then take the folder itself.
        App.Quit();
        var closing = Task.Run(() =>
        {
            Thread.Sleep(300);
            first.Dispose();
        });
        using var next = FolderClaim.Await(host.DataFolder, out bool isCalled);
        Assert.True(next is not null && !isCalled);
        closing.Wait();
    }

    [Fact]
    public void Only_known_addresses_are_opened()
    {
        List<string> opened = [];
        // Takes the place of the real opener. The count of 2 at the end proves that refused
        // addresses never got this far, plain http among them.
        Web.Opened = a =>
        {
            opened.Add(a);
            return true;
        };
        foreach (string? address in (string?[])[null, "", "file:///etc/passwd", "javascript:alert(1)", "http://a.example", "../x"])
            Assert.False(Web.Open(address));
        Assert.True(Web.Open("https://a.example/?q=1&b=2") && Web.Open("mailto:x@a.example"));
        Assert.Equal(2, opened.Count);
    }

    [Theory]
    [InlineData("page.html", false, true)]
    [InlineData("page.html", true, false)]
    [InlineData("run.bat", false, false)]
    public void Of_the_games_files_only_its_own_pages_are_opened(string name, bool isDelivered, bool isOpened)
    {
        string folder = Directory.CreateDirectory(host.DataFolder + "/content").FullName;
        File.WriteAllText(Path.Combine(folder, name), "x");
        Assets.AddRoot(new ResourceRoot(folder) { IsDelivered = isDelivered });
        Web.Opened = _ => true;
        // The relative name and the full path must get the same answer, or one would be a way
        // round the other.
        Assert.Equal((isOpened, isOpened), (Web.Open(name), Web.Open(Path.Combine(folder, name))));
    }

    [Theory]
    [InlineData("exit 0", false)]
    [InlineData("exit 3", true)] // there is no browser
    [InlineData(null, true)]
    public void Who_opens_an_address_hears_when_nothing_did(string? opener, bool isRefused)
    {
        if (!OperatingSystem.IsLinux())
            return;
        string programs = Directory.CreateDirectory(host.DataFolder + "/programs").FullName;
        string done = programs + "/done";
        if (opener is not null)
        {
            File.WriteAllText(programs + "/xdg-open", $"#!/bin/sh\n: > '{done}'\n{opener}\n");
            File.SetUnixFileMode(programs + "/xdg-open", UnixFileMode.UserRead | UnixFileMode.UserExecute);
        }
        string? usual = Environment.GetEnvironmentVariable("PATH");
        int refused = 0;
        Web.Opened = null;
        try
        {
            Environment.SetEnvironmentVariable("PATH", programs);
            // True only says that a program was started. That it failed, as with "exit 3", is
            // known later and reported through the callback.
            Assert.Equal(opener is not null, Web.Open("https://a.example/", () => refused++));
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", usual);
        }
        var patience = System.Diagnostics.Stopwatch.StartNew();
        // Waits up to 9 seconds for the callback or, where none is expected, for the trace of the
        // script. Frames go on meanwhile so that the callback can be delivered.
        while (patience.Elapsed.TotalSeconds < 9 && refused == 0 && (isRefused || !File.Exists(done)))
        {
            Thread.Sleep(5);
            host.Frame();
        }
        // A few frames more, so that a wrong or second report would show up in the count.
        host.Frames(3);
        Assert.Equal(isRefused ? 1 : 0, refused);
    }

    [Theory]
    [InlineData("fr_CA.UTF-8", null, "fr-CA")]
    [InlineData("en_US.UTF-8", "fr:en_US", "fr")] // numbers in one language, texts in another
    [InlineData("C.UTF-8", "fr", "")]
    public void The_game_speaks_the_language_of_the_desktop(string numbers, string? texts, string expected)
    {
        (string Name, string? Value)[] wanted = [("LC_ALL", null), ("LC_MESSAGES", null), ("LANG", numbers), ("LANGUAGE", texts)];
        string?[] usual = [.. wanted.Select(variable => Environment.GetEnvironmentVariable(variable.Name))];
        App.LocaleOverride = null;
        try
        {
            foreach (var (name, value) in wanted)
                Environment.SetEnvironmentVariable(name, value);
            Assert.Equal(expected, App.Locale);
        }
        finally
        {
            for (int i = 0; i < usual.Length; i++)
                Environment.SetEnvironmentVariable(wanted[i].Name, usual[i]);
        }
    }

    [Fact]
    public void Requests_answer_once_on_the_main_thread()
    {
        using var server = new HttpListener();
        string address = "http://127.0.0.1:18473/";
        server.Prefixes.Add(address);
        server.Start();
        _ = Task.Run(async () =>
        {
            while (server.IsListening)
            {
                var c = await server.GetContextAsync();
                c.Response.StatusCode = c.Request.Url!.AbsolutePath == "/no" ? 404 : 200;
                c.Response.Headers["ETag"] = "7";
                c.Response.Close("milk"u8.ToArray(), true);
            }
        });
        int done = 0;
        var good = Web.Get(address + "yes");
        var bad = Web.Get(address + "no");
        var none = Web.Get("");
        // Subscribing after the requests have begun is in time even for the empty address, which
        // fails without a connection, since completion is delivered during a frame.
        foreach (var r in (WebRequest[])[good, bad, none])
            r.Completed += _ =>
            {
                Assert.True(MainThread.IsCurrent);
                done++;
            };
        // -1 means that there is no answer yet; a request that never reached a server ends with 0.
        Assert.Equal(-1, good.ResponseCode);
        // Gives up after 500 rounds of at least 10 ms, about 5 seconds.
        for (int i = 0; i < 500 && done < 3; i++)
        {
            host.Frame();
            Thread.Sleep(10);
        }
        Assert.Equal((3, "milk", "7"), (done, good.Text, good.ResponseHeaders["etag"]));
        Assert.Equal((WebState.Success, WebState.ProtocolError, WebState.ConnectionError), (good.State, bad.State, none.State));
        Assert.Equal((200, 404, 0), (good.ResponseCode, bad.ResponseCode, none.ResponseCode));
    }
}
