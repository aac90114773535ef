/*
 * Runs an HTTP account service on a loopback port, so that cloud saving can be tested against real
 * requests. One loop accepts requests and hands each to its own task, which records it and lets
 * the current mood choose the answer. In a working mood an empty body asks who a player is, and a
 * JSON body reads or updates one table. Ids and tables share one JSON object, written to disk
 * after a change, so a later instance on the same folder knows the same accounts. Tests steer it
 * through State while it runs and look at Asked, Received and Value.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Corvel.Framework.Tests.Delivery;

/// <summary>The account server, on this machine. It keeps its data in a file and is as good or bad as its mood.</summary>
public sealed class AccountServer : IDisposable
{
    public enum Mood
    {
        Well,
        /// <summary>
        /// Does the same work as Well and then waits 5 milliseconds, so the data has already
        /// changed when the answer leaves.
        /// </summary>
        Late,

        /// <summary>Answers with the page of some network.</summary>
        Wrong,
        Full,
        TooLong,
        Down,
        /// <summary>
        /// Promises 100 bytes, sends one and breaks the connection, so the client meets a failure
        /// in mid-answer instead of a status code.
        /// </summary>
        Unplugged,
    }

    readonly HttpListener listener = new();
    readonly string file;
    readonly JObject data;
    /// <summary>
    /// Exchange calls Value while it holds this lock, which works because the same thread may enter
    /// a Lock again.
    /// </summary>
    readonly Lock writing = new();
    /// <summary>
    /// Requests accepted but not finished. They end on different threads, hence the Interlocked
    /// calls.
    /// </summary>
    int busy;

    public AccountServer(string folder)
    {
        file = Path.Combine(folder, "accounts.json");
        data = File.Exists(file) ? JObject.Parse(File.ReadAllText(file)) : new JObject();
        // Port 0 lets the system pick a free port. The probe is closed before the HttpListener
        // starts, or the port would still be taken.
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/live/login";
        }
        listener.Prefixes.Add(new Uri(Address).GetLeftPart(UriPartial.Authority) + "/");
        listener.Start();
        _ = Accept();
    }

    public string Address { get; }
    public Mood State { get; set; }

    /// <summary>Method, query and body of each request.</summary>
    public ConcurrentQueue<string> Asked { get; } = [];

    /// <summary>Every value that ever arrived, such as "Cakes 5".</summary>
    public ConcurrentDictionary<string, bool> Received { get; } = [];
    public bool IsBusy => Volatile.Read(ref busy) > 0;

    /// <summary>What the account holds, as the game would read it.</summary>
    public string? Value(string id, string table, string key)
    {
        // Strings are stored as Base64 of their UTF-8 bytes, so "w6k=" comes back as "é"; other
        // types come back as stored. A missing user, table or key gives null.
        lock (writing)
            return data["tables"]?[id]?[table]?[key] is not { } entry ? null
                : (string?)entry["Type"] == "STRING" ? Encoding.UTF8.GetString(Convert.FromBase64String((string)entry["Value"]!))
                : (string?)entry["Value"];
    }

    public string? IdOf(string privateId)
    {
        lock (writing)
            return (string?)data["ids"]?[privateId];
    }

    async Task Accept()
    {
        try
        {
            while (true)
            {
                // Closing the listener makes this call throw, which is how the loop ends.
                var context = await listener.GetContextAsync();
                // Counted before the task starts, so IsBusy has no gap between accepting and
                // serving.
                Interlocked.Increment(ref busy);
                _ = Task.Run(() => Serve(context));
            }
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { }
    }

    async Task Serve(HttpListenerContext context)
    {
        try
        {
            // Read once, so a test that changes State meanwhile does not alter a request already
            // begun.
            var mood = State;
            using var reader = new StreamReader(context.Request.InputStream, Encoding.UTF8);
            string body = await reader.ReadToEndAsync();
            Asked.Enqueue($"{context.Request.HttpMethod} {context.Request.Url!.Query}{body}");
            if (mood == Mood.Unplugged)
            {
                context.Response.ContentLength64 = 100;
                context.Response.OutputStream.WriteByte(0);
                context.Response.Abort();
                return;
            }
            var (code, answer) = mood switch
            {
                Mood.Wrong => (200, "<html>Welcome to our network</html>"),
                Mood.Full => (507, ""),
                Mood.TooLong => (413, ""),
                Mood.Down => (503, ""),
                _ => body.Length == 0 ? Identify(context.Request) : Exchange(JObject.Parse(body)),
            };
            if (mood == Mood.Late)
                await Task.Delay(5);
            context.Response.StatusCode = code;
            context.Response.Close(Encoding.UTF8.GetBytes(answer), false);
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException) { }
        finally
        {
            Interlocked.Decrement(ref busy);
        }
    }

    (int, string) Identify(HttpListenerRequest request)
    {
        var query = request.QueryString;
        if (query["operation"] == "doesidexist")
            return (200, data["tables"]?[query["userId"]!] is null ? "false" : "true");
        lock (writing)
        {
            var ids = Member(data, "ids");
            string player = query["privateId"]!;
            // The count is taken before the new entry is added: with two known players the next
            // becomes player-3. Without permission to assign, an unknown player gets 200 with an
            // empty text.
            if (ids[player] is null && query["canAssignNewId"] == "True")
            {
                ids[player] = $"player-{ids.Count + 1}";
                Write();
            }
            return (200, (string?)ids[player] ?? "");
        }
    }

    (int, string) Exchange(JObject body)
    {
        var table = JObject.Parse((string)body["content"]!);
        lock (writing)
        {
            string id = (string)body["userId"]!;
            var kept = Member(Member(Member(data, "tables"), id), (string)body["tableName"]!);
            if ((string?)body["operation"] == "read")
            {
                string[] wanted = [.. table["SaveKeys"]!.Select(k => (string)k["KeyName"]!)]; // none for all
                // Entries are cloned because they stay in the stored table. Wanted keys that the
                // account does not hold are simply left out.
                table["SaveKeys"] = new JArray(
                    kept.Properties().Where(p => wanted.Length == 0 || wanted.Contains(p.Name)).Select(p => p.Value.DeepClone())
                );
                return (200, table.ToString());
            }
            // An update needs a private id that leads to this very user id; otherwise no entry is
            // changed.
            if ((string?)data["ids"]?[(string)body["privateId"]!] != id)
                return (403, "");
            foreach (var entry in (JArray)table["SaveKeys"]!)
            {
                kept[(string)entry["KeyName"]!] = entry.DeepClone();
                Received[$"{entry["KeyName"]} {Value(id, (string)body["tableName"]!, (string)entry["KeyName"]!)}"] = true;
            }
            Write();
            return (200, table.ToString());
        }
    }

    /// <summary>
    /// A new object is attached to its parent at once, so what callers change in the result is
    /// changed in the stored data.
    /// </summary>
    static JObject Member(JObject parent, string name) => (JObject)(parent[name] ??= new JObject());

    void Write() => File.WriteAllText(file, data.ToString());

    public void Dispose() => listener.Close();
}
