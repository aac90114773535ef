/*
 * Tests that saved values travel between computers through one account and that trouble on the way
 * loses none. A test owns one server and one temporary folder; each computer is a subfolder, so
 * opening the same name again continues where that game stopped. Most tests play, wait with Settle
 * until the server has confirmed everything, and compare local values with those on the server.
 * The moods of the server and the network switch supply the failures. The last test mixes all of
 * this at random and keeps its own record of what was done.
 */
using System.Globalization;
using Corvel.Saving.Cloud;

namespace Corvel.Framework.Tests.Delivery;

public sealed class CloudSavingTests : IDisposable
{
    /// <summary>
    /// Holds the server's accounts.json and a subfolder for each computer.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("kitchen").FullName;
    readonly AccountServer server;

    public CloudSavingTests() => server = new AccountServer(folder);

    public void Dispose()
    {
        // The server goes first, since it writes its data into the folder deleted next.
        server.Dispose();
        Directory.Delete(folder, true);
    }

    CloudGame Open(string computer, string? player = null, bool isOnline = true) =>
        new(Directory.CreateDirectory(Path.Combine(folder, computer)).FullName, server, player, isOnline);

    /// <summary>Plays on a first computer until the server has everything, and answers who played.</summary>
    string PlayAtHome()
    {
        using var game = Open("home");
        // One value of each kind: a plain number, a flag, a fraction, a text with quotes and
        // accents, an encrypted number, a wildcard key and a key of the second table.
        CloudGame.Saves.Save("Cakes", 5);
        CloudGame.Saves.Save("Music", false);
        CloudGame.Saves.Save("Loudness", 0.25f);
        CloudGame.Saves.Save("Language", "français \"é\"");
        CloudGame.Saves.Save("Secret", 7);
        CloudGame.Saves.Save("DishSoup", 1);
        CloudGame.Saves.Save("Stars", 3);
        game.Settle();
        return CloudGame.Player;
    }

    /// <summary>
    /// The defaults differ from what PlayAtHome saves, so a value that did not arrive shows up. The
    /// invariant culture keeps 0.25 from becoming 0,25 on some machines.
    /// </summary>
    static string Saved() =>
        string.Join(
            ' ',
            CloudGame.Saves.Load("Cakes", 0),
            CloudGame.Saves.Load("Music", true),
            CloudGame.Saves.Load("Loudness", 1f).ToString(CultureInfo.InvariantCulture),
            CloudGame.Saves.Load("Language", ""),
            CloudGame.Saves.Load("Secret", 0),
            CloudGame.Saves.Load("DishSoup", 0),
            CloudGame.Saves.Load("Stars", 0)
        );

    [Fact]
    public void Another_computer_gets_all_that_the_account_holds()
    {
        string player = PlayAtHome();
        server.State = AccountServer.Mood.Late;
        // The first start finds an empty computer, the second one that already holds the values;
        // both must end alike.
        for (int start = 0; start < 2; start++)
        {
            using var game = Open("grandma", player);
            int told = 0;
            game.Until(() => CloudGame.Saving.IsUserValidated, "The player is not known."); // the values are still on their way
            // The values must be in place before this event is raised. Otherwise Language would
            // still be empty, the handler would save its own text, and the comparison below would
            // fail.
            CloudGame.Saving.ReadComplete += () =>
            {
                told++;
                if (CloudGame.Saves.Load("Language", "") == "")
                    CloudGame.Saves.Save("Language", "of this computer");
            };
            game.Settle();
            Assert.Equal("5 False 0.25 français \"é\" 7 1 3", Saved());
            Assert.Equal(1, told);
        }
    }

    [Theory]
    [InlineData(AccountServer.Mood.Well)]
    [InlineData(AccountServer.Mood.Unplugged)]
    [InlineData(AccountServer.Mood.Full)]
    [InlineData(AccountServer.Mood.Wrong)]
    public void A_change_before_the_account_is_known_costs_nothing_that_the_server_holds(AccountServer.Mood mood)
    {
        string player = PlayAtHome();
        server.State = mood;
        // Offline from the start, so the change is made before the account can be known.
        using (var game = Open("grandma", player, isOnline: false))
        {
            CloudGame.Saves.Save("Language", "deutsch"); // would cancel the read
            Assert.True(CloudGame.Saving.IsReadComplete);
            CloudGame.SetOnline(true);
            // The game gets 40 seconds of its own time in two halves. The real pause between them
            // lets the server's answer arrive and be handled in the second.
            game.Host.Seconds(20);
            Thread.Sleep(20);
            game.Host.Seconds(20);
            game.Host.Expect("Error: ");
        }
        server.State = AccountServer.Mood.Well;
        // The same computer starts again with a healthy server. Its own change wins for Language,
        // all else comes from the account. Music reads "0" there because a flag travels as a
        // number.
        using (var game = Open("grandma", player))
        {
            game.Settle();
            Assert.Equal("5 False 0.25 deutsch 7 1 3", Saved());
            Assert.Equal(("5", "deutsch", "0"), (game.OnServer("Cakes"), game.OnServer("Language"), game.OnServer("Music")));
        }
    }

    [Fact]
    public void Changes_go_up_in_batches_and_what_is_taken_back_does_not()
    {
        using var game = Open("home");
        CloudGame.Saves.Save("Cakes", 1);
        CloudGame.Saves.Save("Music", 0);
        CloudGame.Saves.Save("Music", 0);
        game.Settle();
        Assert.Equal("0", game.OnServer("Music"));
        // Two changes of one key count once in the batch. Going back to 1, which the server has
        // confirmed, takes the key out again.
        CloudGame.Saves.Save("Cakes", 2);
        CloudGame.Saves.Save("Cakes", 3);
        Assert.Equal(1, CloudGame.Saving.CurrentBatchCount);
        CloudGame.Saves.Save("Cakes", 1);
        // Neither name may enter the batch: Unknown is not in the key list, and DishIsSent is
        // refused although it fits "Dish*".
        CloudGame.Saves.Save("Unknown", 1);
        CloudGame.Saves.Save("DishIsSent", 1);
        Assert.Equal(0, CloudGame.Saving.CurrentBatchCount);
        int asked = server.Asked.Count;
        foreach (string dish in (string[])["DishA", "DishB", "DishC", "DishD"])
            CloudGame.Saves.Save(dish, 1);
        // DishA is already waiting, so the count stays at four and no request goes out. Stars is
        // the fifth key, fills the batch and sends it.
        CloudGame.Saves.Save("DishA", 2);
        Assert.Equal((4, asked), (CloudGame.Saving.CurrentBatchCount, server.Asked.Count));
        CloudGame.Saves.Save("Stars", 1);
        Assert.Equal(0, CloudGame.Saving.CurrentBatchCount);
        // Names found through a wildcard are remembered by table, joined with "~". DishIsSent is
        // not among them.
        Assert.Equal("Save*DishA~DishB~DishC~DishD", CloudGame.Saves.Load(CloudSaving.WildcardKeysSaveKey, ""));
        game.Settle();
        Assert.Equal(("2", "1"), (game.OnServer("DishA"), game.OnServer("Stars", "More")));
    }

    [Fact]
    public void What_is_taken_back_from_many_changes_does_not_go_up_with_the_rest()
    {
        using var game = Open("home");
        string[] dishes = ["DishA", "DishB", "DishC", "DishD", "DishE"];
        foreach (string dish in dishes)
            CloudGame.Saves.Save(dish, 1);
        game.Settle();
        // Cakes and four dishes make five changes, a full batch, which is sent at once. DishA is
        // left out and stays at its confirmed 1.
        foreach (string dish in (string[])["Cakes", .. dishes[1..]])
            CloudGame.Saves.Save(dish, 2);
        // Six keys are now waiting, more than a batch, but they are held back while the answer is
        // due.
        foreach (string dish in (string[])["Cakes", .. dishes]) // wait for the answer to the others
            CloudGame.Saves.Save(dish, 3);
        Assert.Equal(6, CloudGame.Saving.CurrentBatchCount);
        game.Until(() => CloudGame.Saves.Load(CloudSaving.UnansweredKeysSaveKey, "") == "", "The answer", 1); // before the next batch
        Assert.Equal(6, CloudGame.Saving.CurrentBatchCount);
        // Back at the confirmed value, DishA leaves the waiting changes. The server must end with
        // 1 for it while DishB goes on to 3.
        CloudGame.Saves.Save("DishA", 1);
        game.Settle();
        Assert.Equal(("1", "3"), (game.OnServer("DishA"), game.OnServer("DishB")));
    }

    [Fact]
    public void Requests_have_the_form_that_the_server_expects()
    {
        // The space and the ampersand show whether the id is escaped in the query: they must
        // arrive as %20 and %26.
        using var game = Open("home", "a b&c");
        CloudGame.Saves.Save("Language", "é");
        CloudGame.Saves.Save("Cakes", 2);
        game.Settle();
        string[] asked = [.. server.Asked];
        Assert.Equal("GET ?userId=&operation=validate&privateId=a%20b%26c&accountTable=CorvelAccountIDs&canAssignNewId=True", asked[0]);
        // Only the beginning of the last request is compared, up to the value of Cakes. The order
        // of the fields counts, and "w6k=" is "é" as Base64 of UTF-8.
        Assert.Contains(
            """
            PUT {"operation":"update","userId":"player-1","privateId":"a b&c","accountTable":"CorvelAccountIDs","tableName":"Save","content":"{\"TableName\":\"Save\",\"SaveKeys\":[{\"KeyName\":\"Language\",\"Type\":\"STRING\",\"Value\":\"w6k=\",\"IsEncrypted\":false,\"ForceSend\":false,\"CancelRead\":true,\"Undeclared\":false,\"IsWildcard\":false,\"CanBeUploaded\":true,\"HasICloudPair\":false},{\"KeyName\":\"Cakes\",\"Type\":\"INT\",\"Value\":\"2\",
            """.Trim(),
            asked[^1]
        );
        // The private id may not appear in the log, neither plain nor escaped.
        Assert.DoesNotContain(game.Host.Lines, line => line.Text.Contains("a b&c") || line.Text.Contains("a%20b"));
    }

    [Theory]
    [InlineData(AccountServer.Mood.Down)]
    [InlineData(AccountServer.Mood.Unplugged)]
    [InlineData(AccountServer.Mood.TooLong)]
    public void A_server_in_trouble_is_not_asked_without_a_break(AccountServer.Mood mood)
    {
        using (var game = Open("home"))
        {
            game.Settle();
            server.State = mood;
            game.Host.Expect("too long/large");
            int asked = server.Asked.Count;
            // Six changes are more than one batch of five, so at least one request is due at once.
            for (int i = 0; i < 6; i++)
                CloudGame.Saves.Save("Dish" + i, i);
            // Twenty turns of 6 seconds give two minutes of game time. At least one and at most
            // eight requests may fall into it, so the pauses between tries have to be long.
            for (int i = 0; i < 20; i++)
            {
                game.Host.Seconds(6);
                Thread.Sleep(5);
            }
            Assert.InRange(server.Asked.Count - asked, 1, 8);
        }
        server.State = AccountServer.Mood.Well;
        // A new start on the same folder must still send what the troubled server never took.
        using (var game = Open("home"))
        {
            game.Settle();
            Assert.Equal("5", game.OnServer("Dish5"));
        }
    }

    /// <summary>
    /// One child plays on two computers in turn. The network and the server come and go, games end at any moment, and now and then
    /// a new computer takes the place of one.
    /// </summary>
    [Fact]
    public void Nothing_that_a_child_did_is_lost()
    {
        const int Rounds = 1000;
        string[] keys = ["Cakes", "Music", "Secret", "DishSoup", "DishPizza", "Stars"];
        string player = PlayAtHome();
        string[] computers = ["home", "grandma"];
        // The last value saved under each key, for each of the two computers.
        Dictionary<string, int>[] done =
        [
            [],
            [],
        ];
        // Holds the same dictionaries, not copies, so later changes show here too. Those of
        // replaced computers stay, as their values may be the ones the server ends with.
        List<Dictionary<string, int>> all = [.. done];
        var moods = Enum.GetValues<AccountServer.Mood>();
        // The fixed seed repeats the same choices in every run; only the timing of threads
        // differs.
        var chance = new System.Random(5);
        CloudGame? game = null;
        int who = 0;
        for (int round = 1; round <= Rounds; round++)
        {
            if (game is null || chance.Next(8) == 0)
            {
                // Ends the game without Settle, so changes may be waiting or on their way. It must
                // also be gone before Replace opens a game of its own.
                game?.Dispose();
                who = chance.Next(2);
                if (chance.Next(5) == 0)
                    Replace(who, round);
                game = Open(computers[who], player, chance.Next(3) > 0);
                game.Host.Expect("-CloudSaving-");
                game.Host.Expect("unable to be deserialized");
            }
            // Half of the rounds are well by choice, the rest draw from all seven moods, so the
            // server is well in about four of seven.
            server.State = chance.Next(2) == 0 ? AccountServer.Mood.Well : moods[chance.Next(moods.Length)];
            CloudGame.SetOnline(chance.Next(4) > 0);
            for (int i = chance.Next(4); i > 0; i--)
            {
                string key = keys[chance.Next(keys.Length)];
                // The value is unique in the whole test: round 7 with i at 2 gives 702. Received
                // can therefore tell exactly which change arrived.
                CloudGame.Saves.Save(key, done[who][key] = 100 * round + i);
            }
            game.Host.Frames(chance.Next(300));
            if (chance.Next(2) == 0)
                Thread.Sleep(1);
            game.Host.Frames(1);
            Check();
        }
        game!.Dispose();
        for (who = 0; who < 2; who++)
            Finish();
        string id = server.IdOf(player)!;
        // The account must end with the last value that one of the computers saved, not with an
        // older one.
        foreach (string key in keys)
            Assert.Contains(
                int.Parse(server.Value(id, key == "Stars" ? "More" : "Save", key)!),
                all.Where(d => d.ContainsKey(key)).Select(d => d[key])
            );

        // Here stands what was done here, or what came from the other computer after the server had it.
        void Check()
        {
            // A different value here is allowed only if the server has received both: the own one,
            // so it was not lost, and the found one, so it came from the account.
            foreach (var (key, value) in done[who])
                if (CloudGame.Saves.Load(key, 0) is var found && found != value)
                    Assert.True(
                        server.Received.ContainsKey($"{key} {value}") && server.Received.ContainsKey($"{key} {found}"),
                        $"{key} was {value} on {computers[who]} and is {found}."
                    );
        }

        void Finish()
        {
            // Opens the computer chosen by who, lets it send all it still has, and then demands
            // that its last value for every key has reached the server at some time.
            server.State = AccountServer.Mood.Well;
            using var last = Open(computers[who], player);
            last.Settle();
            Check();
            foreach (var (key, value) in done[who])
                Assert.True(server.Received.ContainsKey($"{key} {value}"), $"{key} {value} never reached the server.");
        }

        void Replace(int which, int round)
        {
            // Finish works on who, so which must be the same number, as it is at the call. The old
            // computer delivers everything before a fresh folder and an empty record take its
            // place.
            Finish();
            computers[which] = "computer" + round;
            all.Add(done[which] = []);
        }
    }
}
