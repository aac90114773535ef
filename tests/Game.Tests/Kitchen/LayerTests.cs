/*
 * Checks the parts that build up layered dishes: stacked layers, colour bands, topping places,
 * cups and bowls, blender layers, and the tint and turning of mixtures. The tests build their
 * objects in code, set the fields and call the component directly; just the batter test runs
 * frames. Small subclasses open protected methods or record what a base class passes on.
 */
using Corvel.QZB;
using Corvel.Sprites;
using QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class LayerTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static Transform At(string name, float y, float z = 0)
    {
        var made = new SceneObject(name);
        made.Transform.Position = new Vector3(0, y, z);
        return made.Transform;
    }

    static IngredientLayer Layer(float height)
    {
        var layer = new SceneObject("Layer").Add<IngredientLayer>();
        layer.Owner.Add<BoxShape>().Size = new Vector3(100, height, 1);
        layer.Initialize();
        return layer;
    }

    [Fact]
    public void Each_layer_sinks_into_the_one_below_until_the_top_is_reached()
    {
        var stack = new SceneObject("Stack").Add<IngredientLayerController>();
        (stack.m_MinLayer, stack.m_MaxLayer) = (At("Bottom", 10), At("Top", 60));
        var layers = new[] { Layer(20), Layer(20), Layer(4), Layer(30) };
        foreach (var layer in layers)
            stack.AddLayer(layer);
        // Read as middles, the positions put the boxes at 10 to 30, 26 to 46, 46 to 50 and 49.2 to
        // 79.2. The second thus sinks by 4 and the fourth by 0.8, a fifth of the layer below,
        // while the thin third one does not sink.
        Assert.Equal([20, 36, 48, 64.2f], layers.Select(l => MathF.Round(l.Transform.Position.Y, 2)));
        // The stack now ends at 79.2, above the top mark at 60, so even a layer without height is
        // too much.
        Assert.True(stack.IsExceedingOnAdd(0));
        stack.Reset();
        // An emptied stack takes a layer of 60 although the marks are just 50 apart; 61 is over
        // the limit.
        Assert.False(stack.IsExceedingOnAdd(60));
        Assert.True(stack.IsExceedingOnAdd(61));
    }

    /// <summary>
    /// The ramp has 8 bands, so the middle of band 3 is 3.5 / 8 = 0.4375. An index past the end
    /// wraps: 10 becomes 2, and 2.5 / 8 = 0.3125.
    /// </summary>
    [Theory, InlineData(3, 0.4375f), InlineData(10, 0.3125f), InlineData(0, 0.0625f)]
    public void A_colour_is_the_middle_of_its_band(int index, float position)
    {
        var painter = new SceneObject("Bun").Add<MeshPainter>();
        painter.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Colour Ramp")!);
        var selector = painter.Owner.Add<ColorRampSelector>();
        Fields.FromJson("{\"_rampCount\":8}", selector);
        selector.Select(index);
        Assert.Equal(position, painter.Block!.GetFloat("_RampPosition"), 4);
        // The colour goes into the painter's own block; the shared material keeps 0, so other
        // painters that use it do not change colour.
        Assert.Equal(0, painter.SharedMaterial.GetFloat("_RampPosition"));
        selector.SetToDefault();
        Assert.Equal(0.0625f, painter.Block.GetFloat("_RampPosition"), 4);
    }

    [Fact]
    public void Places_of_a_topping_come_from_back_to_front()
    {
        var places = new SceneObject("Dish").Add<IngredientAnchors>();
        // Added as 0, 2, 1, so neither the order of adding nor its reverse gives the expected 2,
        // 1, 0.
        foreach (float z in (float[])[0, 2, 1])
        {
            var holder = At("Place" + z, 0, z);
            holder.MoveUnder(places.Transform);
            At($"Anchor_Tomato_child{z}", 0, z).MoveUnder(holder);
        }
        TestHost.Author(places, "_defaultAnchorContainer", places.Transform);
        places.Initialize();
        places.Initialize(); // again, when a child has gone back
        // Three places after two calls of Initialize: the second call must replace the list, not
        // add to it.
        Assert.Equal([2, 1, 0], places.GetIngredientAnchors("Tomato").Select(p => p.Position.Z));
    }

    sealed class Cup : CupcakeLayerController
    {
        public void Put(SpecialIngredient piece) => OnSpecialIngredientAdded(piece);
    }

    sealed class SushiBowl : SushiBowlContentController
    {
        public void Put(SpecialIngredient piece) => OnSpecialIngredientAdded(piece);
    }

    [Fact]
    public void A_piece_in_a_cup_belongs_to_its_stack()
    {
        var stack = new SceneObject("Stack").Add<IngredientLayerController>();
        (stack.m_MinLayer, stack.m_MaxLayer) = (At("Bottom", 0), At("Top", 100));
        var cup = new SceneObject("Cup").Add<Cup>();
        cup.m_IngredientLayerController = stack;
        var cherry = new SceneObject("Cherry").Add<SpecialIngredient>();
        cup.Put(cherry);
        Assert.Same(stack.Owner, cherry.Owner.Parent);
    }

    [Fact]
    public void Each_piece_in_a_sushi_bowl_gets_the_next_place()
    {
        host.Expect("does not support more ingredients than anchors");
        var bowl = new SceneObject("Bowl").Add<SushiBowl>();
        TestHost.Author(bowl, "_anchors", new List<Transform> { At("Place1", 10), At("Place2", 20) });
        SpecialIngredient[] pieces = [.. Enumerable.Range(0, 3).Select(i => new SceneObject($"Piece{i}").Add<SpecialIngredient>())];
        foreach (var piece in pieces)
            bowl.Put(piece);
        // Pieces take the anchors in list order. The third finds none, goes to the bowl itself at
        // height 0 and causes the message expected above.
        Assert.Equal(["Place1", "Place2", "Bowl"], pieces.Select(p => p.Owner.Parent!.Name));
        Assert.Equal([10, 20, 0], pieces.Select(p => p.Transform.Position.Y));
    }

    [Fact]
    public void Some_layers_of_a_blender_are_whole_at_once()
    {
        var mash = new SceneObject("Mash").Add<BlenderMixtureLayer>();
        mash.m_LayerSprites = [.. Enumerable.Range(0, 2).Select(i => new SceneObject($"{i}", mash.Owner).Add<CorvelSprite>())];
        foreach (var sprite in mash.m_LayerSprites)
            sprite.Get<Renderer>()!.Enabled = false;
        mash.Reset();
        Assert.All(mash.m_LayerSprites, s => Assert.True(s.Get<Renderer>()!.Enabled));

        var fruit = new SceneObject("Fruit").Add<AnimatedBlenderLayer>();
        fruit.m_LayerAnimation = new SceneObject("Moving", fruit.Owner).Add<ClipPlayer>();
        fruit.m_LayerAnimation.Clips = [new Clip { Name = AnimatedBlenderLayer.DEFAULT_REVEAL_ANIMATION_NAME, Length = 1 }];
        fruit.Hide(0.5f);
        Assert.False(fruit.m_LayerAnimation.Owner.Active);
        fruit.OnDropped();
        Assert.True(fruit.m_LayerAnimation.Owner.Active && fruit.m_LayerAnimation.IsPlaying());
    }

    sealed class Seen : BowlContent
    {
        public (float Liquid, float Powder) Level;

        public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint) =>
            Level = (liquidRatio, solidRatio);
    }

    sealed class FullMold : PowderMold
    {
        /// <summary>
        /// Liquid counts as full here, so a mold that passed it on would show up as 1 in the level.
        /// </summary>
        public override float GetRatio(BakingEnums.eIngredientCategory category) =>
            category == BakingEnums.eIngredientCategory.POWDER ? 0.6f : 1;

        public override Color GetAverageTint() => Color.White;
    }

    [Fact]
    public void A_powder_mould_shows_no_liquid()
    {
        var mold = new SceneObject("Mold").Add<FullMold>();
        var content = mold.Owner.Add<Seen>();
        mold.Owner.Add<BowlContentController>().m_BowlContents = [content];
        mold.UpdateAverageTint();
        Assert.Equal((0, 0.6f), content.Level);
    }

    sealed class Batter : CustomScalableMixture
    {
        public float ScaleWhileTurning;

        protected override void RotateBy(float angle) => ScaleWhileTurning = m_VortexContainer!.LocalScale.Y;
    }

    [Fact]
    public void Batter_seen_at_an_angle_turns_as_if_from_above()
    {
        // Asleep until the vortex is assigned, so the batter wakes with its container in place.
        var place = new SceneObject("Batter") { Active = false };
        var batter = place.Add<Batter>();
        batter.m_VortexContainer = new SceneObject("Vortex", place) { Transform = { LocalScale = new Vector3(1, 0.4f, 1) } }.Transform;
        place.Active = true;
        batter.Mix(100, 5, 0.1f);
        host.Frames(3);
        // RotateBy sees a height scale of 1, yet after the frames it is 0.4 again: the flattening
        // is taken off for the turn and put back, or the flattened shape itself would turn.
        Assert.Equal((1, 0.4f), (batter.ScaleWhileTurning, batter.m_VortexContainer.LocalScale.Y));
    }
}
