/*
 * Offers the files below one folder over HTTP on the loopback address; Serve waits for calls
 * without end and hands each to a pool task, so a long download does not keep the next caller
 * waiting.
 */
using System.Net;

namespace Corvel.ContentTool.Publishing;

/// <summary>The plainest web server, for games on this machine.</summary>
static class LocalHost
{
    public static int Serve(string from, int port)
    {
        using var server = new HttpListener();
        server.Prefixes.Add($"http://127.0.0.1:{port}/");
        server.Start();
        Console.WriteLine($"'{from}' is at 127.0.0.1:{port}. Ctrl+C ends it.");
        while (true)
        {
            var call = server.GetContext();
            Task.Run(() => Answer(call, from));
        }
    }

    static void Answer(HttpListenerContext call, string from)
    {
        using var answer = call.Response;
        try
        {
            // A path that can't be joined gets the same answer as a missing file.
            if (!Paths.TryJoin(from, call.Request.Url!.AbsolutePath.TrimStart('/'), out string file) || !File.Exists(file))
            {
                answer.StatusCode = (int)HttpStatusCode.NotFound;
                return;
            }
            using var stream = File.OpenRead(file);
            answer.ContentLength64 = stream.Length;
            // A HEAD request gets the length without the bytes.
            if (call.Request.HttpMethod == "GET")
                stream.CopyTo(answer.OutputStream);
        }
        catch (Exception e) when (e is HttpListenerException or IOException) { } // the game has hung up
    }
}
