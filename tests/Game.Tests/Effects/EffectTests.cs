/*
 * Checks visual components by what they leave behind after some simulated time: positions, scales,
 * materials, visibility and collected names. Thing builds most of the objects, setting their
 * fields while they are inactive and waking them last. The host then moves time on by frames or
 * seconds, at 60 frames a second, and expected values follow from the time that has passed. Each
 * test gets a new host, which Dispose shuts down afterwards.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Effects;

public sealed class EffectTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Makes an object with one component. The set action runs before the object becomes active, so
    /// it can fill fields and add neighbours that the component needs when it wakes. Whatever is
    /// set after the return comes too late for that.
    /// </summary>
    static T Thing<T>(Action<T>? set = null, string name = "Thing")
        where T : Component
    {
        var place = new SceneObject(name) { Active = false };
        var made = place.Add<T>();
        set?.Invoke(made);
        place.Active = true;
        return made;
    }

    static (WorldSpaceMask Mask, MeshPainter Painter) Masked(Action<WorldSpaceMask>? set = null)
    {
        // The painter and its material are added ahead of the caller's own settings and before
        // waking, since the mask changes the material of the painter beside it.
        var mask = Thing<WorldSpaceMask>(m =>
        {
            m.Owner.Add<MeshPainter>().SharedMaterial = new Material();
            set?.Invoke(m);
        });
        return (mask, mask.Get<MeshPainter>()!);
    }

    [Fact]
    public void A_mask_is_put_on_and_taken_off()
    {
        var shape = new Texture(4, 4);
        var (mask, painter) = Masked(m => m.m_MaskTexture = shape);
        Assert.Equal("Corvel Studios/World Space Mask", painter.OwnMaterial!.Shader.Name);
        Assert.Same(shape, painter.OwnMaterial.GetTexture("_MaskTex"));
        // Switching the mask off puts the plain shader on the material instead of removing the
        // material, and switching it on again must leave it ready for new alpha values.
        mask.IsActive = false;
        Assert.Same(Shaders.Plain, painter.OwnMaterial.Shader);
        mask.IsActive = true;
        mask.SetAlpha(0.3f);
        Assert.Equal(0.3f, painter.OwnMaterial.GetFloat("_MaskAlpha"));
        // With binary alpha a value above zero counts as fully visible: 0.3 is written as 1, while
        // 0 remains 0.
        mask.m_UseBinaryAlpha = true;
        mask.SetAlpha(0.3f);
        Assert.Equal(1, painter.OwnMaterial.GetFloat("_MaskAlpha"));
        mask.SetAlpha(0);
        Assert.Equal(0, painter.OwnMaterial.GetFloat("_MaskAlpha"));
        Thing<WorldSpaceMask>().IsActive = false; // nothing to mask
    }

    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(-1, 1, -1)]
    [InlineData(2, -3, -1)]
    [InlineData(-1, -1, 1)]
    public void A_mirrored_thing_turns_its_mask_the_other_way(float x, float y, int way)
    {
        var (mask, painter) = Masked(m => m.Transform.LocalScale = new Vector3(x, y, 1));
        var anchor = new SceneObject("Anchor") { Transform = { Position = new Vector3(5, 6, 7), LocalAngle = 30 } }.Transform;
        mask.SetMask(anchor, new Texture(4, 4), new Vector2(40, 20));
        // The anchor moves after SetMask, so the centre expected below shows that the mask follows
        // it from frame to frame and does not keep the position of the call.
        anchor.Position = new Vector3(8, 9, 7);
        host.Frame();
        var material = painter.OwnMaterial!;
        Assert.Equal((new Vector4(8, 9, 7, 0), new Vector4(40, 20)), (material.GetVector("_MaskCenter"), material.GetVector("_MaskSize")));
        // The sine of 30 degrees is 0.5, and its sign is that of x times y. A scale of 2 and -3
        // gives -0.5, while -1 and -1 cancel out and give 0.5.
        Assert.Equal(way * 0.5f, material.GetMatrix("_MaskRotationMatrix").M10, 4);
    }

    [Fact]
    public void A_mask_grows_with_what_it_lies_on()
    {
        var (mask, painter) = Masked();
        var anchor = new SceneObject("Anchor").Transform;
        // No size is passed, so that of the texture, 4 by 2, serves as the base. The anchor's
        // scale of 1.5 makes it 6 by 3.
        mask.SetMask(anchor, new Texture(4, 2));
        anchor.LocalScale = new Vector3(1.5f, 1.5f, 1);
        host.Frame();
        Assert.Equal(new Vector4(6, 3), painter.OwnMaterial!.GetVector("_MaskSize"));
    }

    [Fact]
    public void A_flip_book_shows_its_first_picture_twice_as_long()
    {
        // The names are deliberately out of order. OrderTextures has to sort them into a, b, c
        // before the book wakes.
        Texture[] pictures = [new(2, 2) { Name = "b" }, new(2, 2) { Name = "c" }, new(2, 2) { Name = "a" }];
        var book = Thing<ShaderTextureAnimation>(b =>
        {
            b.m_Textures = [.. pictures];
            b.m_Renderer = b.Owner.Add<MeshPainter>();
            b.m_Renderer.SharedMaterial = new Material();
            b.OrderTextures();
        });
        string seen = "";
        for (int i = 0; i < 7; i++)
        {
            // The looks fall at 0.05, 0.15, 0.25 seconds and so on, away from the moments when
            // pictures change. The first picture is seen at 0.05 and 0.15, then each one lasts a
            // tenth: a, a, b, c, a, b, c.
            host.Frames(i == 0 ? 3 : 6); // looks in the middle of each tenth
            seen += book.m_Renderer!.OwnMaterial!.MainTexture!.Name;
        }
        Assert.Equal("aabcabc", seen);
    }

    [Theory]
    [InlineData(true, 0, 0.5f)]
    [InlineData(false, 1, 1.5f)]
    public void Sprites_appear_one_by_one(bool atOnce, float delay, float first)
    {
        CorvelSprite[] sprites = [.. Enumerable.Range(0, 4).Select(i => new SceneObject($"Sprite{i}").Add<CorvelSprite>())];
        Thing<RevealSprites>(r =>
        {
            r.m_SpritesToReveal = sprites;
            r.m_RevealOnAwake = true;
            r.m_DelayComplete = atOnce;
            r.m_RevealStartDelay = delay;
        });
        int Seen() => sprites.Count(s => s.MeshRenderer!.Enabled);
        Assert.Equal((0, 0), (Seen(), sprites[0].Alpha));
        // The first sprite is due half a second after the start delay, and the others follow at
        // steps of half a second. With a delay of 1 the looks come at 1.4, 1.6 and 2.1 seconds and
        // find none, one and two sprites. The final two seconds leave room for the last one to
        // reach full alpha.
        host.Seconds(first - 0.1f);
        Assert.Equal(0, Seen());
        host.Seconds(0.2f);
        Assert.Equal(1, Seen());
        host.Seconds(0.5f);
        Assert.Equal(2, Seen());
        host.Seconds(2);
        Assert.Equal((4, 1), (Seen(), sprites[3].Alpha));
    }

    [Fact]
    public void A_box_keeps_its_size_and_place_in_the_world()
    {
        var keeper = Thing<RepositionCollider>(k =>
        {
            k.Owner.Add<BoxShape>().Size = new Vector3(100, 60, 1);
            k.Transform.Position = new Vector3(30, 40);
        });
        foreach (float scale in (float[])[1, 2, 4])
        {
            keeper.Transform.LocalScale = new Vector3(scale, scale, 1);
            host.Frame();
            var box = keeper.Get<BoxShape>()!.Bounds;
            // The bounds are in world units and must stay 100 by 60 whatever the scale. The centre
            // keeps the x of the object but lies at y 0, although the object itself stands at 40.
            Assert.Equal((new Vector3(100, 60, 1), new Vector3(30, 0)), (box.Size, box.Center));
            Assert.True(keeper.IsCentered);
        }
    }

    [Fact]
    public void What_floats_stays_near_its_place()
    {
        var thing = Thing<FloatingObject>(f => (f.m_FloatingRadius, f.Transform.LocalPosition) = (20, new Vector3(100, 50, 3)));
        host.Seconds(0.9f);
        // Nothing has moved yet after 0.9 seconds, so the five seconds measured below begin at the
        // resting place.
        Assert.Equal(new Vector3(100, 50, 3), thing.Transform.LocalPosition);
        float farthest = 0;
        for (int i = 0; i < 300; i++)
        {
            host.Frame();
            farthest = MathF.Max(farthest, Vector3.Distance(new Vector3(100, 50, 3), thing.Transform.LocalPosition));
        }
        // The lower limit proves that it moves at all. The upper one is the radius of 20 with a
        // little room for rounding.
        Assert.InRange(farthest, 5, 20.001f);
        var place = thing.Transform;
        // Destroys the component and leaves its object. A move already under way may still finish,
        // so the resting position is read half a second later and compared after another half.
        EngineObject.Destroy(thing);
        host.Seconds(0.5f); // its last way ends
        var rest = place.LocalPosition;
        host.Seconds(0.5f);
        Assert.Equal(rest, place.LocalPosition);
    }

    [Fact]
    public void A_chosen_thing_bounces_for_two_seconds_and_rests()
    {
        var hover = Thing<ItemSelectedHover>(h => h.Transform.LocalPosition = new Vector3(7, 0, 2));
        var place = hover.Transform;
        // One bounce takes a second and reaches 5 units: the top is at 0.25 and the bottom at
        // 0.75. At 2.05 seconds two bounces are over, the component has destroyed itself and the
        // object is back at its exact starting place.
        host.Seconds(0.25f);
        Assert.Equal(5, place.LocalPosition.Y, 1);
        host.Seconds(0.5f);
        Assert.Equal(-5, place.LocalPosition.Y, 1);
        host.Seconds(1.3f);
        Assert.Equal((true, new Vector3(7, 0, 2)), (hover.IsDestroyed, place.LocalPosition));
    }

    [Fact]
    public void What_hovers_stops_where_it_is()
    {
        var hover = Thing<HoverAnimation>();
        hover.Transform.LocalPosition = new Vector3(0, 100);
        hover.StartHovering(true);
        // After about 0.31 seconds the object is 10 units above its start at 100. Stopping there
        // must freeze this height and not return it to 100.
        host.Seconds(MathF.PI / 10);
        float up = hover.Transform.LocalPosition.Y;
        Assert.Equal(110, up, 0.2f);
        hover.StopHovering();
        host.Seconds(0.3f);
        Assert.Equal(up, hover.Transform.LocalPosition.Y);
    }

    /// <summary>
    /// A clip of one second that moves x evenly from 0 to 100, so the x of an object tells how far
    /// the clip has run: 50 means half a second.
    /// </summary>
    static Clip Wave(string name) =>
        new()
        {
            Name = name,
            Length = 1,
            Tracks = [new ClipTrack { Member = "at.x", Curve = Curve.Linear(0, 0, 1, 100) }],
        };

    [Theory]
    [InlineData(true, false, false, true)]
    [InlineData(false, false, false, false)] // the random play is off
    [InlineData(true, true, false, false)]
    [InlineData(true, true, true, true)] // once, a second after waking
    public void Things_come_alive_by_themselves(bool random, bool waits, bool onceAfterWaking, bool plays)
    {
        var player = Thing<PlayAnimationRandomly>(p =>
        {
            p.m_PlayRandomIdleAnimation = random;
            p.m_DoNotPlayAfterAwake = waits;
            p.m_PlayDelayedOnAwake = onceAfterWaking;
            p.Owner.Add<ClipPlayer>().Clips = [Wave("wave")];
        });
        // No clip name was set, so it was taken from the clip player.
        Assert.Equal("wave", player.m_ClipName);
        bool played = false;
        // Watches for 11 seconds, frame by frame, because the start of a random play is not known.
        // An x above 1 means that the clip has run for more than a hundredth of its length.
        for (int i = 0; i < 660; i++)
        {
            host.Frame();
            played |= player.Transform.LocalPosition.X > 1;
        }
        Assert.Equal(plays, played);
    }

    [Fact]
    public void A_play_can_be_put_off_and_waits_with_the_game()
    {
        var player = Thing<PlayAnimationRandomly>(p => p.Owner.Add<ClipPlayer>().Clips = [Wave("wave")]);
        host.Frame();
        player.PlayAnimation(2);
        host.Seconds(1);
        // The three paused seconds do not count towards the delay of two. After 1 and 0.9 running
        // seconds the clip has not begun. Another 0.6 make 2.5, which is half a second into the
        // clip and an x near 50.
        PauseManager.Instance.Pause();
        host.Seconds(3);
        PauseManager.Instance.Resume();
        host.Seconds(0.9f);
        Assert.Equal(0, player.Transform.LocalPosition.X);
        host.Seconds(0.6f);
        Assert.InRange(player.Transform.LocalPosition.X, 30, 70);
        player.StopAnimation();
        host.Frames(2);
        Assert.Equal(0, player.Transform.LocalPosition.X);
    }

    /// <summary>
    /// Writes down each timer that runs out, in order, and then lets the base class react as usual.
    /// </summary>
    sealed class Patient : InactivityView
    {
        public string Told = "";

        public override void InactivityBehaviour(string timerName)
        {
            Told += timerName;
            base.InactivityBehaviour(timerName);
        }
    }

    [Fact]
    public void Timers_of_a_screen_run_while_it_is_the_current_one()
    {
        Corvel.TouchInput.TouchManager.PrewarmInstance();
        var flow = FlowManager.Instance;
        flow.Views["A"] = new ViewNode("A", "AScene");
        flow.FlowActions["GO_A"] = new ActionNode("GO_A", "A");
        InactivityView.InactivityTimerData Timer(string name, float time) => new() { m_Name = name, m_Time = time };
        // The name "a" is given twice, and the second entry must not add another timer.
        host.AddScene("AScene", root => root.Add<Patient>().m_InactivityTimerData = [Timer("a", 2), Timer("b", 3), Timer("a", 2)]);
        var elsewhere = Thing<Patient>(p => p.m_InactivityTimerData = [Timer("x", 1)]);
        flow.Launch("", "", "A");
        Assert.True(host.Until(() => flow.CurrentView is Patient && !flow.IsBusy, 5));
        var view = (Patient)flow.CurrentView!;
        // Starts the count afresh, because the time spent on launching is not known.
        view.ResetAllInactivityTimers();
        host.Seconds(4.5f);
        // Timers repeat: a runs out at 2 and 4 seconds, b at 3. A separate timer for the second
        // "a" would give further letters.
        Assert.Equal("aba", view.Told);
        view.EnableInactivityTimer("a", false);
        // The new time does not shorten the round in progress. That one began at 3 and still ends
        // at 6, within the two seconds below. The next takes one second and ends at 7, before the
        // last look at 7.5.
        view.SetNewTime("b", 1);
        host.Seconds(2); // b runs out, and again after the new time only
        Assert.Equal("abab", view.Told);
        host.Seconds(1);
        Assert.Equal(("ababb", ""), (view.Told, elsewhere.Told));
    }

    /// <summary>
    /// Each shader has its own name for the cutting height, and the component has to write the y of
    /// the surface to the one that the material knows.
    /// </summary>
    [Theory]
    [InlineData("Corvel Studios/Generic Clip Height Fade", "_PositionMax")]
    [InlineData("Corvel Studios/Clip Height", "_PositionTop")]
    public void What_floats_in_a_mixture_is_cut_off_at_its_surface(string shader, string property)
    {
        var surface = new SceneObject("Surface").Transform;
        var painter = new SceneObject("Piece").Add<MeshPainter>();
        painter.SharedMaterial = new Material(Shaders.ByName(shader)!);
        Thing<AdjustContentClipping>(c =>
        {
            c.m_MixtureTop = surface;
            c.m_UpdatableRenderers = [painter];
        });
        surface.Position = new Vector3(0, 70);
        host.Frame();
        Assert.Equal(70, painter.OwnMaterial!.GetFloat(property));
    }

    [Fact]
    public void A_copy_wakes_with_a_look_and_a_layer_of_its_own()
    {
        Material[] looks = [new(), new()];
        HashSet<Material?> seen = [];
        // The look is drawn at random. If both are equally likely, twenty copies miss one of them
        // about twice in a million runs.
        for (int i = 0; i < 20; i++)
            seen.Add(
                Thing<RandomParticleSystem>(p => (p.m_Materials, p.Owner.Add<MeshPainter>().Enabled) = (looks, true))
                    .Get<MeshPainter>()!
                    .SharedMaterial
            );
        Assert.Equal(looks.ToHashSet<Material?>(), seen);

        var part = new SceneObject("Part");
        Thing<LayerSwitchOnAwake>(l =>
        {
            part.MoveUnder(l.Owner);
            // These fields are named by text, which the compiler does not check, so renaming them
            // means changing the strings here too. The layer must reach the child as well, which
            // is why part is the one examined.
            TestHost.Author(l, "_gameObject", l.Owner);
            TestHost.Author(l, "_newLayer", "UI");
        });
        Assert.Equal(Layers.ByName("UI"), part.Layer);

        Assets.AddRoot(WholeGame.Content);
        var sprite = new SceneObject("Picture").Add<CorvelSprite>();
        sprite.SwitchCollection(Assets.ByPath<CorvelSpriteAtlasData>("Sprites/Goodies"));
        // The sprite is chosen by the name of the object, without the "(Clone)" at its end.
        var named = Thing<SpriteSelector>(s => sprite.Owner.MoveUnder(s.Owner), "VanillaBottle(Clone)");
        host.Frame();
        Assert.Equal("VanillaBottle", named.GetInChildren<CorvelSprite>()!.CurrentSprite);
    }

    [Fact]
    public void A_button_breathes_without_end()
    {
        var button = Thing<Corvel.VXR.Crosspromo.LandingPageButtonPulseEffect>(b =>
        {
            TestHost.Author(b, "_maxScaleUp", 1.5f);
            TestHost.Author(b, "_duration", 0.5f);
        });
        float most = 0;
        for (int beat = 0; beat < 3; beat++)
        {
            // Starts again for each beat, so that a pulse that fades out or stops after the first
            // one fails. Sixty frames hold one way up and one way down of half a second each.
            most = 0;
            for (int i = 0; i < 60; i++)
            {
                host.Frame();
                most = MathF.Max(most, button.Transform.LocalScale.X);
            }
            Assert.InRange(most, 1.4f, 1.5f);
        }
    }

    [Fact]
    public void What_gets_another_size_while_it_gives_way_to_a_finger_keeps_it()
    {
        var jar = new SceneObject("Jar").Transform;
        // The second squash begins three frames into the first, so it starts from a size that is
        // already changed and must not take that for the proper one.
        for (int tap = 0; tap < 2; tap++)
        {
            Moves.Squash(jar, false);
            host.Frames(3);
        }
        jar.LocalScale = new Vector3(2, 2, 1);
        host.Frames(2);
        var shelf = new SceneObject("Shelf");
        shelf.Transform.LocalScale = new Vector3(0.5f, 0.5f, 1);
        // The jar has a size of 2 in the world. Under a shelf scaled to 0.5 that needs a local
        // scale of 4, and the rest of the squash must settle there, not at the size from before
        // the taps.
        jar.Owner.MoveUnder(shelf);
        host.Seconds(0.2f);
        Assert.Equal(4, jar.LocalScale.X, 0.01f);
    }
}
