/*
 * Runs the command that the first argument names and returns its result as the exit code. Options
 * are looked up by name anywhere among the arguments, with a default for each. The culture is set
 * before anything else, since float.Parse here and in the constructor of Walk goes by the current
 * one.
 */
using Corvel.ContentTool;
using Corvel.ContentTool.Publishing;

System.Globalization.CultureInfo.CurrentCulture = System.Globalization.CultureInfo.InvariantCulture;
// An option that comes last, without a value, counts as not given.
string Option(string name, string otherwise) =>
    Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : otherwise;
// These defaults suit build and check; publish and serve look up --from again with defaults of
// their own.
string from = Option("--from", "content");
string to = Option("--to", "build/content");
switch (args.FirstOrDefault())
{
    case "build":
        return new ContentBuild(from, to).Run() > 0 ? 1 : 0;
    case "check":
        // Only a build without faults is checked.
        return new ContentBuild(from, to).Run() > 0 ? 1 : ContentCheck.Run(to, from);
    case "publish":
        string built = Option("--from", "build/content");
        int wrong = ContentCheck.Run(built); // a game that can't start with it could never take up the mended one
        return wrong > 0 ? 1 : PublishedContent.Write(built, Option("--to", "build/published"));
    case "serve":
        return LocalHost.Serve(Option("--from", "build/published"), int.Parse(Option("--port", "8080")));
    // Must stand before the plain sheet case, which would take these too.
    case "sheet" when args.Length > 1 && (args[1].StartsWith("Prefabs/") || args[1].StartsWith("Scenes/")):
        return FilmStrip.Draw(
            to,
            args[1],
            Option("--clip", ""),
            float.Parse(Option("--every", "0.1")),
            Option("--view", args[1].StartsWith("Scenes/") ? "0 0 384 1.778" : "0 190 230 1"),
            Option("--hide", ""),
            Option("-o", "sheet.png")
        );
    case "sheet":
        return Sheet.Draw(args[1..], Option("-o", "sheet.png"));
    default:
        Console.WriteLine(
            """
            content build [--from content] [--to build/content]   makes what the game loads; only what changed
            content check [--from content] [--to build/content]   builds, then loads every document and lists all faults
            content publish [--from build/content] [--to build/published]
                                                                  makes a folder that any web server can offer to the game
            content serve [--from build/published] [--port 8080]  offers it to the games on this machine
            content sheet FILES OR FOLDERS... [-o sheet.png]      many drawings on one picture
            content sheet Prefabs/NAME or Scenes/NAME [--clip NAME --every 0.1] [--view "X Y HALFHEIGHT ASPECT"] [--hide "A B/C"] [-o sheet.png]
                                                                  as the game shows it, or a clip as a film strip
            """
        );
        // No argument at all asks for help and is no fault; an unknown command is one, and gives
        // 2.
        return args.Length == 0 ? 0 : 2;
}
