/*
 * Turns one XML element into the keys of a walk. The constructor reads its attributes; Write
 * settles speed and stance, writes the pose kept meanwhile, moves Root along x, and then goes from
 * landing to landing, where Foot and Arm place the limbs. The way callback must hand back the same
 * Way for the same part and member, since keys gather there over many calls. A key at a time
 * already taken replaces the earlier one, so the order of these steps matters.
 */
using System.Xml.Linq;

namespace Corvel.ContentTool.Moves;

/// <summary>
/// Steps from one place to another, to the right. The foot that carries stands still on the ground; when the way is longer than the
/// legs can reach, the character flies a little between two steps.
/// </summary>
sealed class Walk
{
    const float HipShare = 0.3f; // of a step's reach comes from the hip, hidden below the clothes; the leg's turn gives the rest

    readonly Figure figure;
    readonly Pose side;
    readonly float amount;
    readonly float size;
    readonly float from;
    readonly float start;
    readonly float end;
    readonly float step;
    readonly float hop;
    readonly int steps;
    readonly bool stands;
    readonly bool stops;

    public Walk(Figure figure, Pose side, float amount, float size, XElement e)
    {
        this.figure = figure;
        this.side = side;
        this.amount = amount;
        this.size = size;
        from = (float)e.Attribute("from")!;
        string[] x = ((string?)e.Attribute("x") ?? "0 0").Split(' ');
        start = float.Parse(x[0]);
        end = float.Parse(x[1]);
        step = (float?)e.Attribute("step") ?? 0.3f;
        hop = (float?)e.Attribute("hop") ?? 14;
        steps = (int)e.Attribute("steps")!;
        stands = (string?)e.Attribute("stands") == "true";
        stops = (string?)e.Attribute("stops") == "true";
    }

    /// <summary>Answers when it is over.</summary>
    public float Write(Func<string, Member, Way> way, Action<string, float, string> show, string[] parts, string[] pictures)
    {
        float leg = figure["LegLeft"]!.At.Y;
        float most = 0.62f * leg * size;
        // the stance lasts as long as the leg reaches; the first push and the last brake cover half a stance's way each
        float speed = 100;
        float reach = 0;
        float stance = step / 2;
        // Speed depends on reach and stance, and both depend on speed, so the loop repeats until
        // they settle. With a way of 200, two steps of 0.3, a most of 31 and neither stand nor
        // stop, speed is 333, stance 62 / 333 = 0.186 and reach 31; the remaining 0.114 of each
        // step is flight.
        for (int i = 0; i < 30; i++)
        {
            speed = (end - start - (stands ? reach : 0) - (stops ? reach : 0)) / (steps * step + (stands ? step - stance : 0));
            stance = MathF.Min(step, 2 * most / speed);
            reach = speed * stance / 2;
        }
        float push = stands ? stance * 0.9f : 0;
        float brake = stops ? stance * 0.9f : 0;
        float flight = step - stance;
        // Feet are placed in the figure's own units, before size. The slope is negative because a
        // foot that stays on the ground falls behind the moving hip.
        float local = reach / size;
        float slope = -speed / size;
        float first = from + (stands ? push + flight : 0);
        float last = first + steps * step;
        float to = last + brake;

        // Legs have no end key except for Near: the keys from Foot decide how they end.
        foreach (string part in parts)
            for (var m = Member.X; m <= Member.HighScale; m++)
                foreach (float time in part.StartsWith("Leg") && m != Member.Near ? [from] : (float[])[from, to])
                    way(part, m).Add(time, side[part, m] * (m <= Member.Y && part != "Face" ? amount : 1));
        foreach (string part in pictures)
            show(part, from, side.Sprites.GetValueOrDefault(part, figure[part]!.Sprite));

        var x = way("Root", Member.X);
        var y = way("Root", Member.Y);
        x.Add(from, start, stands ? 0 : speed);
        if (stands)
            x.Add(from + push, start + reach, speed);
        x.Add(to - brake, end - (stops ? reach : 0), speed);
        if (stops)
            x.Add(to, end, 0);

        void Foot(bool isLeft, float time, float ahead, float? pace, float lift = 0)
        {
            string name = isLeft ? "LegLeft" : "LegRight";
            // Hip shift and leg turn add up to the wanted distance: with a leg of 50 and 30 ahead,
            // the hip gives 9 and the turn asin(21 / 50), about 24.8 degrees, gives 21.
            float turn = MathF.Asin(Numbers.Clamp(ahead * (1 - HipShare) / leg, -0.9f, 0.9f));
            float degrees = Numbers.ToDegrees / leg * (1 - HipShare) / MathF.Cos(turn);
            way(name, Member.X).Add(time, -figure[name]!.At.X + ahead * HipShare, pace * HipShare);
            way(name, Member.Turn).Add(time, turn * Numbers.ToDegrees, pace * degrees);
            // A turned leg ends higher, so it is lowered by that much to keep the foot at ground
            // height.
            way(name, Member.Y).Add(time, lift - leg * (1 - MathF.Cos(turn)));
        }

        void Arm(string name, float time, float swing)
        {
            float held = side[name, Member.Turn];
            way(name, Member.Turn).Add(time, held == 0 ? swing : held + swing / 6); // what it carries keeps it still
        }

        bool left = true;
        if (stands)
        {
            Foot(true, from, 0, 0);
            Foot(false, from, 0, 0);
            // The left foot pushes off first, so the right one makes the first landing.
            Foot(true, from + push, -local, slope);
            left = false;
        }
        for (int i = 0; i <= (stops ? steps : steps - 1); i++, left = !left)
        {
            float landing = first + i * step;
            bool isLast = i == steps;
            Foot(left, landing, local, slope);
            if (landing - flight / 2 > from)
                Foot(left, landing - step / 2, 0, null, 14 * amount); // it swung past the other one
            float off = isLast ? to : MathF.Min(landing + stance, to);
            if (isLast)
            {
                Foot(left, to, 0, 0);
                Foot(!left, to, 0, 0);
            }
            else
            {
                Foot(left, landing + stance / 2, 0, slope);
                Foot(left, landing + stance, -local, slope);
                if (flight > 0.02f)
                {
                    // This is the slope at which a parabola of height hop and duration flight
                    // starts and, negated, ends: a hop of 14 in 0.1 gives 560.
                    float rise = 4 * hop / flight;
                    y.Add(landing, 0, -rise, 0);
                    y.Add(landing + stance, 0, 0, rise);
                    y.Add(landing + stance + flight / 2, hop, 0);
                }
            }
            way("Torso", Member.Y).Add(landing + 0.02f, 0);
            way("Torso", Member.Y).Add(landing + (off - landing) * 0.6f, -6 * amount);
            way("Torso", Member.Turn).Add(landing, left ? -4 : -2);
            Arm("ArmLeft", landing, left ? -26 : 20);
            Arm("ArmRight", landing, left ? 24 : -18);
            way("Neck", Member.Turn).Add(landing, left ? 2.5f : 0.5f);
        }
        // The last landing wrote no height keys in the loop, so the fall ends here.
        if (stops)
            y.Add(to - brake, 0, flight > 0.02f ? -4 * hop / flight : 0, 0);
        return to;
    }
}
