/*
 * Starts the game from its shipped documents, and from deliberately spoiled ones, and checks which
 * services, texts, dialogs and reports exist afterwards. Most tests hold a Launch: faults and
 * expected errors are set up on it first, then Run takes the start-up to its end, and the using
 * statement cleans up. The full-disk test uses Begin and WaitForTheEnd instead, because it has to
 * act while the start-up is held up. The tests of single modules need no launch; they make a
 * TestHost and initialize the modules by hand.
 */
using Corvel.Analytics.Services;
using Corvel.Audio;
using Corvel.Audio.Initialization;
using Corvel.Cameras;
using Corvel.Flow;
using Corvel.Hardware.Services;
using Corvel.Initialization;
using Corvel.Json;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Platforms;
using Corvel.Saving;
using Corvel.TouchInput;
using Corvel.Voiceovers;

namespace Corvel.Framework.Tests.Services;

public sealed class StartUpTests
{
    [Fact]
    public void The_documents_start_every_module()
    {
        using var launch = new Launch();
        launch.Run();
        Assert.NotNull(CoreServices.Get<IHardwareService>());
        Assert.NotNull(CoreServices.Get<IPlatformService>());
        Assert.NotNull(CoreServices.Get<IEventService>());
        Assert.True(CameraManager.Instance.MainCamera is { IsMain: true } && CameraManager.Instance.GUICamera is not null);
        Assert.True(!AudioManager.IsInstanceNull && FlowManager.Instance.Views.Count > 0);
        Assert.True(SaveManager.Loaded && SaveManager.Instance.IsFirstLaunch);
        Assert.Contains("PACKAGE_COM.CORVEL.SETTINGS", TelemetryServiceManager.UserProperties.Keys);
    }

    [Fact]
    public void Modules_without_a_settings_document_have_the_defaults()
    {
        using var host = new TestHost();
        // Both modules are created in code, so no settings document has filled them in. What the
        // last line reads is therefore what the modules choose by themselves.
        foreach (
            ModuleInitializer module in (ModuleInitializer[])
                [DataAsset.Create<AudioInitializer>(), DataAsset.Create<VoiceoversInitializer>()]
        )
        {
            module.Initialize();
            Assert.True(module.IsInitialized);
        }
        Assert.True(AudioManager.Instance!.IsVOEnabled && !AudioManager.Instance.IsMusicMuted);
    }

    [Fact]
    public void A_crash_leaves_a_report_with_the_steps_that_led_there()
    {
        using var launch = new Launch();
        launch.Run();
        launch.Host.Expect("the pot fell");
        CrashClient.Current!.ReportsPerMinute = 5;
        // The breadcrumb is left before the first exception, so that whichever report is read
        // below can contain it.
        Zizorada.LogBacktraceBreadcrumb("took the pot", LogLevel.Information, new Dictionary<string, string>());
        // Nine exceptions go beyond the limit of five set above, so the upper bound is really put
        // to the test; the lower bound of 1 proves that a report was written.
        for (int i = 0; i < 9; i++)
            Log.Exception(new InvalidOperationException("the pot fell"));
        string[] reports = Directory.GetFiles(Path.Combine(Paths.Data, "Reports"));
        Assert.InRange(reports.Length, 1, 5); // no more in a minute
        // GetFiles promises no order, so this may be any of the reports. Each has to contain the
        // message, the breadcrumb and the user property with the language.
        string text = File.ReadAllText(reports[0]);
        Assert.All((string[])["the pot fell", "took the pot", "corvel.localization.app_language: English"], part =>
            Assert.Contains(part, text)
        );
    }

    [Fact]
    public void Texts_follow_the_language()
    {
        using var launch = new Launch();
        launch.Run();
        var texts = CoreServices.Get<ILocalizationService>()!;
        List<string> heard = [];
        // The listener is added after the start-up, so the list holds the change to French and
        // nothing that was announced earlier.
        texts.LocaleUpdated += l => heard.Add(l.ID);
        // Getting the key back would mean that no text was found, and the comparison with French
        // below would then prove little.
        Assert.NotEqual("ERROR_STORAGE_01", texts.GetText("ERROR_STORAGE_01"));
        string? english = texts.GetText("ERROR_STORAGE_01");
        texts.Locale = Locale.Parse("fr");
        Assert.NotEqual(english, texts.GetText("ERROR_STORAGE_01"));
        Assert.Equal("missing", texts.GetText("NO_SUCH_KEY", "missing"));
        Assert.Equal(["fr"], heard);
        // The name is stored under fr-CA and read under FR-ca, so locales have to match regardless
        // of case. Reading a locale without an entry gives null and does not throw.
        var names = new Corvel.Localization.Assets.Localized<string> { [Locale.Parse("fr-CA")!] = "Camille" };
        Assert.Equal(("Camille", null), (names[Locale.Parse("FR-ca")!], names[Locale.Parse("en")!]));
    }

    /// <summary>
    /// Each case plants its fault before Run, because the files are read during the start-up. All
    /// cases share the check at the end: the localization service exists and still gives a text.
    /// </summary>
    [Theory]
    [InlineData("damaged saves")]
    [InlineData("damaged cache")]
    [InlineData("wrong document")]
    [InlineData("missing parts")]
    public void A_fault_does_not_keep_the_game_from_starting(string fault)
    {
        using var launch = new Launch();
        switch (fault)
        {
            case "damaged saves":
                Directory.CreateDirectory(Path.Combine(Paths.Data, "SaveManager"));
                // This is well-formed JSON with a made-up signature, so parsing alone does not
                // reveal the damage. The cache in the next case, by contrast, cannot be parsed at
                // all.
                File.WriteAllText(
                    Path.Combine(Paths.Data, "SaveManager/appSaveFile.ssf"),
                    "{\"Signed\": {\"Data\": {\"a\": \"b\"}, \"Version\": 2}, \"Signature\": \"AAAA\"}"
                );
                break;
            case "damaged cache":
                Directory.CreateDirectory(Path.Combine(Paths.Data, "DataServerClient"));
                File.WriteAllText(Path.Combine(Paths.Data, "DataServerClient/Localization"), "[[[");
                break;
            case "wrong document":
                string root = Path.Combine(launch.Host.DataFolder, "r");
                Directory.CreateDirectory(root + "/Configs");
                // Valid JSON again, but a list where the shipped documents have an object with
                // named values.
                foreach (string name in (string[])["Telemetry", "Localization", "DataServerClient"])
                    File.WriteAllText($"{root}/Configs/{name}.json", "[1, 2]");
                Assets.AddRoot(root, true);
                break;
            case "missing parts":
                launch.Host.Expect("/Gone'");
                // Both lists name the module's document, so it is renamed in both. The path then
                // leads nowhere, and the expected error quotes its new ending.
                foreach (string list in (string[])["FrameworkSettings.asset", "StartUp.template"])
                    TestHost.Write(
                        $"{launch.Host.DataFolder}/r/Initialization/{list}.xml",
                        File.ReadAllText($"{Launch.Content}/Initialization/{list}.xml").Replace("/Amplitude;", "/Gone;")
                    );
                Assets.AddRoot(launch.Host.DataFolder + "/r", true);
                break;
        }
        launch.Run();
        Assert.NotNull(CoreServices.Get<ILocalizationService>()!.GetText("ERROR_STORAGE_01"));
    }

    /// <summary>Nothing lies behind the dialog that the same touch could press.</summary>
    [Fact]
    public void A_full_disk_is_told_before_the_game_begins()
    {
        using var launch = new Launch();
        // The drives have to be replaced before Begin, as the start-up looks at them on its way.
        Drives.Source = () => [new Drive("/", 0, 1000)];
        launch.Host.Expect("Insufficient disk space.");
        launch.Begin();
        launch.Host.Play("wait 3");
        Assert.NotNull(SceneObject.FindFirst<WindowDialogPanel>());
        Assert.False(AppInitializer.IsDone);
        var empty = new WindowDialog { Title = "Wait" };
        empty.Show();
        launch.Host.Play("touch 20,20"); // beside it: only the game takes away what has no button
        Assert.True(empty.IsShown);
        empty.Hide();
        launch.Host.Play("touch Button"); // OK
        // The panel is looked for one frame after the touch, which gives the closed dialog time to
        // leave the scene.
        launch.Host.Frame();
        Assert.Null(SceneObject.FindFirst<WindowDialogPanel>());
        launch.WaitForTheEnd();

        // Collects the touches that hit nothing. The four touches lie near the corners, well away
        // from the dialog, and the list stays empty only if the dialog catches them there too.
        List<Vector2> throughDialog = [];
        TouchManager.Instance.OnTouchMissed += touch => throughDialog.Add(touch.Position);
        empty.Show();
        launch.Host.Play("touch 20,20\ntouch 1000,20\ntouch 20,740\ntouch 1000,740");
        Assert.Empty(throughDialog);
    }

    [Fact]
    public void A_slice_turns_over_everything_while_the_game_waits()
    {
        using var launch = new Launch();
        launch.Run();
        var spinner = CoreServices.Get<IPlatformService>()!.CreateNativeSpinner();
        spinner.Show();
        spinner.IsOverlayVisible = true;
        launch.Host.Seconds(0.5f);
        var panel = SceneObject.FindFirst<WindowSpinnerPanel>()!;
        // The angle after half a second is compared with a tolerance of one degree, since time
        // advances in whole frames.
        Assert.Equal(270, panel.Owner.Child("Slice")!.Transform.LocalAngle, 1f);
        Assert.True(panel.Owner.Child("Overlay")!.Active);
        spinner.Hide();
        launch.Host.Frame();
        // The variable still holds the reference used above, so this can be true only through the
        // type's own == operator, which counts a destroyed object as null. Assert.Null would look
        // at the reference and fail.
        Assert.True(panel == null);
    }

    /// <summary>Every value of every document is of another kind than the game expects.</summary>
    [Theory]
    [InlineData("\"word\"")]
    [InlineData("5")]
    [InlineData("[1]")]
    [InlineData("{\"a\": 1}")]
    [InlineData("null")]
    public void Documents_full_of_wrong_values_leave_the_defaults(string value)
    {
        using var launch = new Launch();
        launch.Host.Expect("is no good");
        string root = Path.Combine(launch.Host.DataFolder, "r/Configs");
        Directory.CreateDirectory(root);
        // Keeps the keys of each shipped document and gives them all the same value: with 5, a
        // document with the keys a and b becomes {"a": 5, "b": 5}. Reading the keys from the
        // shipped files brings new settings into the test without a change here.
        foreach (string file in Directory.GetFiles(Path.Combine(Launch.Content, "Configs"), "*.json"))
            File.WriteAllText(
                Path.Combine(root, Path.GetFileName(file)),
                "{"
                    + string.Join(", ", File.ReadAllText(file).HashtableFromJson().Keys.Cast<string>().Select(key => $"\"{key}\": {value}"))
                    + "}"
            );
        // The variable names the Configs folder, while an asset root is the folder above it.
        Assets.AddRoot(Path.GetDirectoryName(root)!, true);
        launch.Run();
        Assert.Contains(launch.Host.Errors, e => e.Contains("\"Telemetry\" is no good"));
    }

    sealed class Module : ModuleInitializer
    {
        /// <summary>
        /// Shared by all instances, so the test replaces it before use. A name is added at each
        /// attempt that gets as far as InitializeModule, including those that fail.
        /// </summary>
        public static List<string> Started = [];
        public bool Fails;
        public bool Done;
        public override bool IsModuleInitialized => Done;

        protected override void InitializeModule()
        {
            Started.Add(Name);
            if (Fails)
                Fail("no luck");
            Done = true;
            Succeed();
        }
    }

    [Fact]
    public void A_module_waits_for_what_it_needs()
    {
        using var host = new TestHost();
        host.Expect("no luck");
        host.Expect("Uninitialized dependencies (Module).");
        Module.Started = [];
        Module a = DataAsset.Create<Module>();
        Module b = DataAsset.Create<Module>();
        a.Name = "a";
        a.Fails = true;
        b.Name = "b";
        b.Dependencies.Add(a);
        int failures = 0;
        foreach (var module in (Module[])[a, b])
            module.Failed += _ => failures++;
        // b is refused because a is not ready (failure 1, nothing started). Then a starts and
        // fails (failure 2, start 1), starts again and succeeds (start 2), and b can follow (start
        // 3). That gives the expected (2, 3), and shows that a failed module may be initialized
        // again.
        b.Initialize();
        a.Initialize();
        a.Fails = false;
        a.Initialize();
        b.Initialize();
        Assert.Equal((2, 3), (failures, Module.Started.Count));
    }
}
