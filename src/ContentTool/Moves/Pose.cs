/*
 * Keeps a pose as two sparse tables: numbers by part and member, and picture names by part. Read
 * fills them from one XML attribute at a time, whose name is the part and whose words are the
 * settings. Take lays another pose over this one. A number that was never set reads as its rest
 * value without being stored.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Corvel.ContentTool.Moves;

enum Member
{
    X,
    Y,
    Near,
    Turn,
    WideScale,
    HighScale,
}

/// <summary>
/// How far parts are moved, turned and scaled from their rest, and which pictures they show. "Arms", "Hands" and "Legs" stand for
/// the left and the right part; the right one is mirrored.
/// </summary>
sealed class Pose
{
    public readonly Dictionary<(string Part, Member), float> Values = [];
    public readonly Dictionary<string, string> Sprites = [];

    /// <summary>
    /// Scales rest at 1 and all else at 0, so a part that no pose mentions keeps its size and
    /// place.
    /// </summary>
    public static float Rest(Member member) => member is Member.WideScale or Member.HighScale ? 1 : 0;

    public float this[string part, Member member]
    {
        get => Values.GetValueOrDefault((part, member), Rest(member));
        set => Values[(part, member)] = value;
    }

    /// <summary>
    /// Where both poses have an entry the other's wins; entries it lacks stay.
    /// </summary>
    public void Take(Pose other)
    {
        foreach (var (key, value) in other.Values)
            Values[key] = value;
        foreach (var (key, value) in other.Sprites)
            Sprites[key] = value;
    }

    /// <summary>`Torso="y:3 turn:-2"`, `Mouth="MouthLaugh"`.</summary>
    public void Read(XAttribute a)
    {
        string part = a.Name.LocalName;
        bool isPair = part is "Arms" or "Hands" or "Legs";
        foreach (string word in a.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int colon = word.IndexOf(':');
            if (colon < 0)
            {
                if (isPair)
                {
                    // The plural loses its last letter: Arms="Bent" sets ArmLeft to BentLeft and
                    // ArmRight to BentRight.
                    Sprites[part[..^1] + "Left"] = word + "Left";
                    Sprites[part[..^1] + "Right"] = word + "Right";
                }
                else
                    Sprites[part] = word;
                continue;
            }
            if (!float.TryParse(word.AsSpan(colon + 1), CultureInfo.InvariantCulture, out float value))
                throw new InvalidDataException($"'{word}' is no number");
            foreach (
                var member in word[..colon] switch
                {
                    "x" => (Member[])[Member.X],
                    "y" => [Member.Y],
                    "near" => [Member.Near],
                    "turn" => [Member.Turn],
                    "scale" => [Member.WideScale, Member.HighScale],
                    "wide" => [Member.WideScale],
                    "high" => [Member.HighScale],
                    _ => throw new InvalidDataException($"a part has no '{word[..colon]}'"),
                }
            )
            {
                if (!isPair)
                {
                    this[part, member] = value;
                    continue;
                }
                this[part[..^1] + "Left", member] = value;
                // Mirroring turns the sign of x and turn alone: Legs="x:3 y:2" gives LegLeft 3 and
                // 2, LegRight -3 and 2.
                this[part[..^1] + "Right", member] = member is Member.X or Member.Turn ? -value : value;
            }
        }
    }
}
