using Corvel.QZB;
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
        Assert.Equal([20, 36, 48, 64.2f], layers.Select(l => MathF.Round(l.Transform.Position.Y, 2)));
        Assert.True(stack.IsExceedingOnAdd(0));
        stack.Reset();
        Assert.False(stack.IsExceedingOnAdd(0));
    }

    [Theory, InlineData(3, 0.4375f), InlineData(10, 0.3125f), InlineData(0, 0.0625f)]
    public void A_colour_is_the_middle_of_its_band(int index, float position)
    {
        var painter = new SceneObject("Bun").Add<MeshPainter>();
        painter.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Colour Ramp")!);
        var selector = painter.Owner.Add<ColorRampSelector>();
        Fields.FromJson("{\"_rampCount\":8}", selector);
        selector.Select(index);
        Assert.Equal(position, painter.Block!.GetFloat("_RampPosition"), 4);
        Assert.Equal(0, painter.SharedMaterial.GetFloat("_RampPosition"));
        selector.SetToDefault();
        Assert.Equal(0.0625f, painter.Block.GetFloat("_RampPosition"), 4);
    }

    [Fact]
    public void Places_of_a_topping_come_from_back_to_front()
    {
        var places = new SceneObject("Dish").Add<IngredientAnchors>();
        foreach (float z in (float[])[0, 2, 1])
        {
            var holder = At("Place" + z, 0, z);
            holder.MoveUnder(places.Transform);
            At($"Anchor_Tomato_child{z}", 0, z).MoveUnder(holder);
        }
        typeof(IngredientAnchors)
            .GetField("_defaultAnchorContainer", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!
            .SetValue(places, places.Transform);
        places.Initialize();
        Assert.Equal([2, 1, 0], places.GetIngredientAnchors("Tomato").Select(p => p.Position.Z));
    }
}
