/*
 * Plays dishes and bowls from the game's own templates forwards and back. The test first steps an
 * item on with UpdateState(0) and records a state and a look for each moment. Then it wanders at
 * random between them, going back by setting State and on by another UpdateState, and on every
 * fourth step the look must equal the recorded one.
 */
using Corvel.Game.Tests.Play;
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

/// <summary>On whatever way a dish or bowl comes back to one of its moments, it looks as it did there.</summary>
public sealed class MomentTests
{
    public static TheoryData<string> Things =>
        [
            .. new[] { "Dessert", "Bowl" }.SelectMany(kind =>
                Directory
                    .GetFiles(Path.Combine(WholeGame.Content, "Prefabs/GameScene", kind), "*.template.xml")
                    .Order()
                    .Select(file => $"Prefabs/GameScene/{kind}/{Path.GetFileName(file).Split('.')[0]}")
            ),
        ];

    [Theory, MemberData(nameof(Things))]
    public void A_dish_finds_its_way_back_to_each_of_its_moments(string path)
    {
        using var game = new CookingGame();
        // Items that keep no state have nothing to restore and pass without a check.
        if (EngineObject.Copy(Assets.ByPath<SceneObject>(path)!).Get<RecipeItem>() is not IRemembersState dish)
            return;
        var item = (RecipeItem)dish;
        string[] Look()
        {
            // Looking costs 1.5 seconds of game time, so that movements can end before places are
            // read; rounding takes up small differences.
            game.Host.Seconds(1.5f);
            return
            [
                .. item
                    .Owner.GetAllInChildren<Renderer>()
                    .Where(r => r.Enabled && !IsUnsteady(r.Transform))
                    .Select(r => $"{r.Name} {r.Transform.Position:0} {r.Transform.WorldScale:0.0}")
                    .Order(),
            ];
        }
        game.Host.Seconds(1.5f);
        List<(object State, string[] Look)> moments = [(dish.State, Look())];
        // Ends when a step changes neither state nor look, or at nine moments.
        for (bool isNew = true; isNew && moments.Count < 9; )
        {
            item.UpdateState(0);
            var (state, look) = (dish.State, Look());
            isNew = !Equals(state, moments[^1].State) || !look.SequenceEqual(moments[^1].Look);
            if (isNew)
                moments.Add((state, look));
        }
        // The fixed seed makes a failing walk repeat itself.
        var chance = new System.Random(4);
        int now = moments.Count - 1;
        for (int i = 0; i < 60 && moments.Count > 1; i++)
        {
            // At the last moment the way leads back, at the first it leads on, otherwise a coin
            // decides. Next(now) stays below now, so going back is a true step back.
            if (now == moments.Count - 1 || now > 0 && chance.Next(2) == 0)
                dish.State = moments[now = chance.Next(now)].State;
            else
            {
                now++;
                item.UpdateState(0);
            }
            if (i % 4 == 3)
                Assert.Equal(moments[now].Look, Look());
            else
                game.Host.Seconds(0.35f); // the child is in a hurry, and something still moves
        }
    }

    /// <summary>A hint that moves; what other things give its size.</summary>
    static bool IsUnsteady(Transform part) => part.Name is "Hand" or "MoldMark" || part.Parent?.Name is "Hand" or "Fondant";
}
