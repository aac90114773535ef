/*
 * Lets three particle pieces of one ingredient fall and checks that their end is reported once,
 * with a pause in between. The shower spreads start delays and sets lifetime, speed and width in
 * Init, then StartDropping sets it going. Ear counts the notices.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class FallingFoodTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new();

    public void Dispose() => kitchen.Dispose();

    [Fact]
    public void A_shower_is_over_when_all_pieces_are_down_and_waits_while_the_game_is_paused()
    {
        int landed = 0;
        var shower = kitchen.Thing<DroppableIngredient>("Carrot", s =>
        {
            for (int i = 0; i < 3; i++)
                s.m_ParticleSystems.Add(
                    kitchen.Thing<Particles>(set: p =>
                    {
                        p.PlayOnWake = false;
                        p.Loop = false;
                        p.Size = 40;
                    })
                );
        });
        shower.RegisterObserver(kitchen.Thing<Ear>(set: e => e.Heard = () => landed++));
        shower.Transform.Position = new Vector3(0, 400);
        shower.Init(new Vector3(0, -200), 240, null);
        Assert.Equal([0, 1 / 3f, 2 / 3f], shower.m_ParticleSystems.Select(p => p.StartDelay));
        // The fall from 400 to -200 is 600 long, so a lifetime of 2 needs a speed of 300. The
        // width of 200 matches the 240 passed in less the piece size of 40.
        Assert.All(shower.m_ParticleSystems, p => Assert.Equal((2, 300, 200), (p.Lifetime, p.Speed, p.Transform.LocalScale.X)));
        shower.StartDropping();
        kitchen.Host.Frames(90);
        PauseManager.Instance.Pause();
        kitchen.Host.Frames(200);
        Assert.All(shower.m_ParticleSystems, p => Assert.True(p.IsPaused));
        PauseManager.Instance.Resume();
        // Frames spent paused do not count: after 90 + 85 = 175 the shower is still landing, and
        // ten more finish it.
        kitchen.Host.Frames(85);
        Assert.Equal((0, true), (landed, shower.IsLanding));
        kitchen.Host.Frames(10);
        Assert.Equal(1, landed);
    }

    sealed class Ear : Corvel.Patterns.Observer.Observer
    {
        [NotAuthored]
        public Action? Heard;

        /// <summary>
        /// Counts any notice, whatever its argument, so the final count of 1 also proves that no
        /// other was sent. Without a handler nothing happens.
        /// </summary>
        public override void OnNotify(Corvel.Patterns.Observer.ISubject subject, object? argument) => Heard?.Invoke();
    }
}
