/*
 * Runs dynamic configurations against a local HTTP server that plays the data server. The
 * constructor writes the server's address to a config file, starts the framework and hands it the
 * public half of a fresh RSA key, so that answers signed here pass verification. Tests set
 * answers, country and fault, which the server reads anew for each request, and then drive frames
 * with Until until the result shows.
 */
using System.Collections;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Framework.Tests.Services;

public sealed class ConfigurationTests : IDisposable
{
    public abstract class Sample : FilterableConfiguration
    {
        /// <summary>
        /// Starts at -1 to tell a configuration that was never loaded from one whose document lacks
        /// the value, which gives 0.
        /// </summary>
        public int Value = -1;

        protected override void LoadFromJsonFile(JsonFile document)
        {
            Value = document.Values.GetValue("Value", 0);
            // Throws after the value has been taken over, to show what a failing configuration
            // does to the others in the same batch.
            if (Value == 13)
                throw new InvalidOperationException("unlucky");
        }
    }

    public sealed class FirstSample : Sample
    {
        public override string Key => "First";
    }

    public sealed class SecondSample : Sample
    {
        public override string Key => "Second";
    }

    readonly Launch launch = new();
    readonly RSA rsa = RSA.Create(1024);
    readonly HttpListener server;
    readonly List<string> asked = [];
    readonly Dictionary<string, object?> answers = [];
    string country = "CA";
    string fault = "";

    public ConfigurationTests()
    {
        // Tries the ports from 42100 to 42200 until one is free. The filter lets the exception
        // through at the last one, so the search cannot go on forever.
        for (int port = 42100; ; port++)
        {
            server = new HttpListener(); // one that could not start is of no further use
            try
            {
                server.Prefixes.Add($"http://127.0.0.1:{port}/");
                server.Start();
                break;
            }
            catch (HttpListenerException) when (port < 42200) { }
        }
        string root = Path.Combine(launch.Host.DataFolder, "r");
        Directory.CreateDirectory(root + "/Configs");
        // The address has to be on disk before launch.Run. The public key, in contrast, is set
        // only after the start.
        File.WriteAllText(root + "/Configs/DataServerClient.json", $"{{\"ProductionURL\": \"{server.Prefixes.First()}\"}}");
        Assets.AddRoot(root, true);
        launch.Run();
        // the last to ask for a document of its own, some frames after the start
        Assert.True(launch.Host.Until(() => CorvelNetwork.CorvelNetworkHubButtonManager.Initialized, 60));
        DataServerClient.IsOffline = false;
        DataServerClient.ABTestingInitialized = true;
        DataServerClient.SetPublicKey(rsa.ToXmlString(false));
        _ = Serve();
    }

    async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await server.GetContextAsync();
            }
            catch (Exception)
            {
                // Closing the listener makes the pending call throw, which is how the loop ends.
                return;
            }
            // Requests are recorded here on a background thread and read by the test, hence the
            // lock. This happens before any fault applies, so an unanswered request is listed too.
            lock (asked)
                asked.Add(call.Request.RawUrl!);
            var answer = new Hashtable(answers)
            {
                ["query"] = new Hashtable { ["s"] = new ArrayList(answers.Keys.ToArray()) },
                ["IPLocationInfo"] = new Hashtable { ["country_iso_code"] = country },
            };
            byte[] bytes = Encoding.UTF8.GetBytes(CorvelJson.JSONEncode(answer)!);
            // Goes on without closing the response, so the client gets no answer at all and has to
            // rely on its own timeout.
            if (fault == "silence")
                continue;
            // Cutting the JSON in the middle leaves a successful reply that cannot be parsed.
            if (fault == "half an answer")
                bytes = bytes[..(bytes.Length / 2)];
            if (fault == "an error")
                call.Response.StatusCode = 503;
            call.Response.OutputStream.Write(bytes);
            call.Response.Close();
        }
    }

    /// <summary>
    /// A signed document is the JSON, a zero character and the Base64 signature, which covers only
    /// the part before the zero. Keep the JSON to ASCII, because the encoding turns other
    /// characters into question marks before signing.
    /// </summary>
    string Sign(string json) =>
        json
        + "\0"
        + Convert.ToBase64String(rsa.SignData(Encoding.ASCII.GetBytes(json), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));

    static T Load<T>()
        where T : DynamicConfiguration
    {
        var configuration = DataAsset.Create<T>();
        // Returns without waiting: at this point the configuration holds at most what was kept on
        // disk, and the server's answer follows in later frames.
        configuration.Load();
        return configuration;
    }

    /// <summary>
    /// Waits at least 20 seconds in real time (4000 rounds of 5 ms) before it gives up. It returns
    /// false instead of failing, so callers must assert the result.
    /// </summary>
    bool Until(Func<bool> condition)
    {
        for (int i = 0; i < 4000; i++)
        {
            if (condition())
                return true;
            Thread.Sleep(5);
            launch.Host.Frame();
        }
        return false;
    }

    [Fact]
    public void Signed_answers_are_applied_and_kept()
    {
        (answers["First"], answers["Second"]) = (Sign("{\"Value\": 13}"), Sign("{\"Value\": 8}"));
        launch.Host.Expect("unlucky");
        var second = Load<SecondSample>();
        Load<FirstSample>();
        Assert.True(Until(() => second.Value == 8), "one configuration that fails must not keep the other waiting");
        Assert.Equal("CA", DataServerClient.ClientCountryCode);
        // No frame passes between loading and reading, so this 8 comes from the kept copy and not
        // from a new answer.
        Assert.Equal(8, Load<SecondSample>().Value);
    }

    [Fact]
    public void Unsigned_and_forged_answers_are_refused()
    {
        (answers["First"], answers["Second"]) = ("{\"Value\": 1}", Sign("{\"Value\": 1}").Replace(" 1", " 2"));
        country = "../../x";
        List<DataServerRequestError> errors = [];
        // The first answer has no signature, the second a genuine one for other content. Base64
        // has no spaces, so the replacement touches only the JSON and leaves the signature intact.
        foreach (string key in (string[])["First", "Second"])
            DataServerClient.GetJsonFileForKey(key, r => errors.Add(r.ErrorType));
        Assert.True(Until(() => errors.Count == 2));
        Assert.All(errors, e => Assert.Equal(DataServerRequestError.VerificationError, e));
        // The country comes from the server and appears in cache paths, so text that is no country
        // code must not get through as it is.
        Assert.Equal("XX", DataServerClient.ClientCountryCode);
    }

    [Theory]
    [InlineData("silence", DataServerRequestError.Unknown)]
    [InlineData("half an answer", DataServerRequestError.ServerError)]
    [InlineData("an error", DataServerRequestError.ServerError)]
    public void What_failed_is_asked_again_with_the_next_batch(string what, DataServerRequestError expected)
    {
        (answers["First"], answers["Second"], fault) = (Sign("{\"Value\": 5}"), Sign("{\"Value\": 6}"), what);
        List<DataServerRequestError> outcomes = [];
        DataServerClient.GetJsonFileForKey("First", r => outcomes.Add(r.ErrorType));
        // Passes the request timeout in game time, since the server will never reply.
        if (what == "silence")
            launch.Host.Seconds(10.1f);
        Assert.True(Until(() => outcomes.Count == 1));
        fault = "";
        // Only the second key is requested here, yet the callback of the first is called again,
        // now with success: a failed key stays queued and travels with the next batch.
        var second = Load<SecondSample>();
        Assert.True(Until(() => outcomes.Count == 2 && second.Value == 6));
        Assert.Equal([expected, DataServerRequestError.Ok], outcomes);
    }

    [Fact]
    public void Values_of_a_filter_count_while_it_matches()
    {
        answers["First"] = Sign(
            """{"Value": 5, "Filters": {"SaveManagerFilter": {"Priority": 1, "Content": [{"AnyKeyValuePairs": [{"Key": "k", "ExpectedValue": 1}], "Overrides": {"Value": 7}}]}}}"""
        );
        var first = Load<FirstSample>();
        Assert.True(Until(() => first.Value == 5));
        // The override applies only while the saved "k" equals 1, so the value goes 7, 5, 7. The
        // last step shows that returning to the base value has not used up the filter.
        foreach (int value in (int[])[1, 0, 1])
        {
            Corvel.Saving.SaveManager.Instance.Save("k", value);
            FilterStatusHandler.UpdateFilterStatuses();
            Assert.Equal(value == 1 ? 7 : 5, first.Value);
        }
    }

    [Fact]
    public void Unchanged_content_is_not_sent_again()
    {
        answers["First"] = Sign("{\":hash\": \"abc\", \"Value\": 5}");
        var first = Load<FirstSample>();
        Assert.True(Until(() => first.Value == 5));
        // This reply carries no content and no signature. It tells the client to keep what it has,
        // and it still has to count as a response.
        answers["First"] = ":hash:same";
        int answered = 0;
        var again = DataAsset.Create<FirstSample>();
        again.ServerResponseReceived += _ => answered++;
        again.Load();
        Assert.Equal(5, again.Value); // from the disk, before the server has said anything
        Assert.True(Until(() => answered == 1));
        lock (asked)
            Assert.Contains("%22First%3Aabc%22", asked[^1]);
    }

    [Fact]
    public void A_forged_file_in_the_cache_is_not_believed()
    {
        answers["First"] = Sign("{\"Value\": 5}");
        var first = Load<FirstSample>();
        Assert.True(Until(() => first.Value == 5));
        string file = DataServerClient.Cache.GetFilePath("First")!;
        Assert.EndsWith("/First/CA/XX/First.json", file.Replace('\\', '/'));
        // Changes the stored text but cannot renew its signature. A new cache object then reads
        // the file, so nothing that the running one may hold in memory can answer instead.
        File.WriteAllText(file, File.ReadAllText(file).Replace("5", "6"));
        Assert.False(
            DataServerClient.VerifyData(new DataServerClientCache(DataServerClient.CachePath, DataServerClient.Locale).Read("First"))
        );
    }

    public void Dispose()
    {
        server.Close();
        launch.Dispose();
        rsa.Dispose();
    }
}
