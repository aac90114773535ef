/*
 * Checks the cake from batter to decorated cake: the colour it takes from its bowl, baking,
 * filling, fondant, and the card that offers it in the cafeteria. Some tests copy a prefab and
 * step it with UpdateState, saving State and writing it back to imitate a child who goes back.
 * Others open a recipe step with CookingGame.Open and play a short script until its view is there.
 * Made and IsSeen serve the prefab tests, and the game field supplies small extra assets for the
 * pattern and cafeteria tests.
 */
using Corvel.Game.Tests.Play;
using Corvel.QZB;
using Corvel.QZB.Desserts.Cake;
using Corvel.QZB.GameEvents;
using Corvel.QZB.Steps.ApplyTexture;
using Corvel.QZB.Utilities;

namespace Corvel.Game.Tests.Kitchen;

/// <summary>Mould and cake with the drawings of the game.</summary>
public sealed class CakeTests : IDisposable
{
    /// <summary>
    /// These entries exist for two tests below. Thing starts with scale 2 by 4, which the expected
    /// pattern scale depends on, and the layout file names CakeEaster for the Cake card.
    /// </summary>
    readonly CookingGame game = new(
        ("Materials/Dots.material.xml", "<material shader='Corvel Studios/Pattern'/>"),
        (
            "Prefabs/Thing.template.xml",
            "<object name='Thing' scale='2 4'><UnitQuad/><MeshPainter Material='Materials/Dots'/><RotationPatternUpdater/></object>"
        ),
        ("Configs/MainMenuLayout.json", """{"Cake": "CakeEaster"}"""),
        (
            "Prefabs/Board.template.xml",
            "<object name='Board'><MainMenuLayoutController _cakeCard='#Cake'/><copy of='Prefabs/Cafeteria/CakeCard' name='Cake'/></object>"
        )
    );

    public void Dispose() => game.Dispose();

    static T Made<T>(string path)
        where T : Component => EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/" + path)!).Get<T>()!;

    /// <summary>
    /// Looks through inactive children as well and is satisfied by one active match, so several
    /// parts may share a name.
    /// </summary>
    static bool IsSeen(Component dish, string part) =>
        dish.Owner.GetAllInChildren<Transform>(true).Any(t => t.Name == part && t.Owner.ActiveInScene);

    [Fact]
    public void A_cake_finds_its_way_back_to_each_of_its_moments()
    {
        var cake = Made<Cake>("Dessert/Cake");
        cake.Shape = CakeShape.HeartValentine;
        cake.Color = new Color(1, 0.5f, 0);
        (bool Baked, bool Filling, float Top, bool Sheet, bool Edge) Look()
        {
            // Gives movements time to finish before looking; without the wait, the height of the
            // top could be read halfway. A cake with no baked part counts as height 0.
            game.Host.Seconds(1.2f);
            var baked = cake.GetInChildren<CakeBaked>(true);
            return (
                IsSeen(cake, "Bottom"),
                IsSeen(cake, "Filling"),
                MathF.Round(baked?.CakeBakedTopObject!.Transform.LocalPosition.Y ?? 0),
                IsSeen(cake, "Loose") || IsSeen(cake, "Smooth"),
                IsSeen(cake, "CakeFondantIcing_HeartValentine(Clone)") || IsSeen(cake, "CakeFondantIcing_HeartValentine")
            );
        }
        List<(object State, object Look)> moments = [];
        for (int i = 0; i < 7; i++)
        {
            // State and look are recorded before the update, so moments[i] belongs to i updates
            // and the cake ends one state beyond the last entry.
            moments.Add((cake.State, Look()));
            cake.UpdateState(0);
        }
        // Overwriting Filling with true on the actual side takes that field out of the comparison;
        // the other four must match.
        Assert.Equal((false, true, 80f, true, true), Look() with { Filling = true });
        foreach (int step in (int[])[4, 3, 1, 0]) // where the steps of its recipe begin
        {
            // Goes back in falling order on the same cake, so leftovers from a later state would
            // show up in an earlier look.
            cake.State = moments[step].State;
            Assert.Equal(moments[step].Look, Look());
        }
        // From moment 0 a single update must give the look of moment 1, which proves that a
        // restored cake can also go forward again.
        cake.UpdateState(0);
        Assert.Equal(moments[1].Look, Look());
    }

    [Fact]
    public void Who_goes_back_to_before_the_fondant_sees_the_cake_until_a_pattern_is_chosen_again()
    {
        var cake = Made<Cake>("Dessert/Cake");
        cake.Shape = CakeShape.Circle;
        for (int i = 0; i < 3; i++)
            cake.UpdateState(0);
        object bare = cake.State;
        bool IsCovered()
        {
            game.Host.Seconds(1.2f);
            return IsSeen(cake, "Loose");
        }
        // The second visit is the real test: a pattern chosen in the first must not cover the cake
        // again before Apply is called anew.
        for (int visit = 0; visit < 2; visit++)
        {
            cake.UpdateState(0);
            Assert.False(IsCovered());
            cake.GetInChildren<TextureApplier>(true)!.Apply(Assets.ByPath<Texture>("Textures/FondantPatterns/PinkDots")!);
            Assert.True(IsCovered());
            cake.State = bare;
        }
    }

    [Fact]
    public void No_upper_half_hangs_into_the_picture_while_its_cake_is_filled()
    {
        CookingGame.Open("Cake", "Filling");
        game.Host.Play("wait view CUSTOM_ICING within 15\nwait 1.5");
        // The recipe's own cake lends its position and scale, so the copies are measured where a
        // player would see them.
        var place = RecipeManager.Instance.DessertsInRecipe!["Cake"].Transform;
        foreach (var shape in Enum.GetValues<CakeShape>())
        {
            var cake = Made<Cake>("Dessert/Cake");
            (cake.Shape, cake.Transform.Position, cake.Transform.LocalScale) = (shape, place.Position, place.LocalScale);
            cake.UpdateState(0);
            game.Host.Seconds(0.1f);
            cake.UpdateState(0);
            game.Host.Seconds(1);
            var waiting = DishPlace.SeenBounds(cake.GetInChildren<CakeBaked>()!.CakeBakedTopObject!)!.Value;
            // The lower edge of the waiting half must lie above the top of the screen. The message
            // names the shape, as the loop covers every one of them.
            Assert.True(waiting.Min.Y > ScreenEdges.Top, $"{shape}");
        }
    }

    [Fact]
    public void A_cake_bakes_anew_for_a_child_who_goes_back()
    {
        var mould = Made<RawCake>("Bowl/RawCake");
        mould.UpdateState(0);
        mould.UpdateState(0);
        object beforeBaking = mould.State;
        // The second heat is lower on purpose. If the mould kept its strongest baking after the
        // state was restored, alpha would stay at 0.8 instead of falling to 0.4.
        foreach (float heat in (float[])[0.8f, 0.4f])
        {
            mould.UpdateState(0);
            game.Host.Frame();
            CookableRatioUpdate.Send(heat, false, false, 1);
            Assert.Equal(heat, mould.BakedCakeSprite!.Alpha, 0.01f);
            mould.State = beforeBaking;
        }
    }

    [Fact]
    public void Batter_that_comes_back_into_its_bowl_is_still_stirred_in_whatever_order_it_was_made()
    {
        CookingGame.Open("Cake", "PourBatter");
        game.Host.Play("wait view BOWL_TRANSFER within 15\nwait 2");
        RecipeManager.Instance.AddIngredientToRecipe("Milk", 2, BakingEnums.eIngredientUnit.CUP, false);
        RecipeManager.Instance.AddIngredientToRecipe("Flour", 1, BakingEnums.eIngredientUnit.CUP, false);
        var bowl = (Bowl)RecipeManager.Instance.BowlsInRecipe!["CakeBowl"];
        // The bowl gets flour before milk, whereas milk was put into the recipe first, so the
        // batter cannot rely on both orders being the same.
        foreach (string ingredient in (string[])["Egg", "Flour", "Milk"])
            bowl.AddIngredient(ingredient, 1, false);
        var batter = (ScalableMixture)bowl.BowlContentController!.CurrentBowlContent!;
        batter.Mix(300, 0, 1);
        game.Host.Seconds(0.5f);
        // Width of the powder in the batter; 0 means that no dry flour is left to see.
        float DryHeap() => batter.m_PowderVolume!.m_Volume!.LocalScale.X;
        Assert.Equal(0, DryHeap(), 0.01f);
        // Negated amounts, so adding them takes the ingredients out: 1 egg in the bowl becomes -1.
        // As a dictionary of its own, it can be walked through while AddIngredient changes the
        // bowl.
        var poured = bowl.CurrentIngredientsInBowl.ToDictionary(static part => part.Key, static part => -part.Value);
        bowl.IsTransfering = true;
        foreach (var (ingredient, quantity) in poured)
            bowl.AddIngredient(ingredient, quantity, true);
        bowl.IsTransfering = false;
        // Puts the batter back using the amounts just taken out. The heap must still be 0, or the
        // child would have to stir again.
        bowl.BowlTransferController!.ResetBowl(bowl.Transform, poured, null);
        Assert.Equal(0, DryHeap(), 0.01f);
    }

    /// <summary>
    /// The number of drops picks the colour name up to 3, so 7 drops give FoodColoringRed3. Without
    /// drops no colouring is added at all and the default applies.
    /// </summary>
    [Theory]
    [InlineData(0, "DefaultBakedColor")]
    [InlineData(2, "FoodColoringRed2")]
    [InlineData(7, "FoodColoringRed3")] // no darker than the darkest
    public void The_batter_decides_how_the_cake_will_look(int drops, string colour)
    {
        CookingGame.Open("Cake", "PourBatter");
        game.Host.Play("wait view BOWL_TRANSFER within 15");
        var bowls = RecipeManager.Instance.BowlsInRecipe!;
        if (drops > 0)
            ((Bowl)bowls["CakeBowl"]).AddFoodColoring("FoodColoringRed", drops);
        var mould = (RawCake)bowls["RawCake"];
        // Copy has to come after the colouring, because the mould's baked colour is read straight
        // after it.
        mould.Copy();
        Assert.Equal(Assets.ByPath<StringToColorMap>("Prefabs/GameScene/RecipeItem/Colours/BakedDough")!.Get(colour), mould.BakedColor);
    }

    [Fact]
    public void One_drop_bakes_in_the_colour_of_its_bottle_as_three_do()
    {
        var map = Assets.ByPath<StringToColorMap>("Prefabs/GameScene/RecipeItem/Colours/BakedDough")!;
        // Names the strongest channel. Ties go to red, then green, so equal red and green count as
        // R.
        char Strongest(string colour) =>
            map.Get(colour) is var c && c.R >= c.G && c.R >= c.B ? 'R'
            : c.G >= c.B ? 'G'
            : 'B';
        // The colour's name is part of both tuples just so that a failure tells which bottle is
        // wrong.
        foreach (string colour in (string[])["Red", "Orange", "Yellow", "Green", "Teal", "Blue", "Purple", "Pink"])
            Assert.Equal((colour, Strongest($"FoodColoring{colour}3")), (colour, Strongest($"FoodColoring{colour}1")));
    }

    [Fact]
    public void The_cafeteria_offers_the_cake_of_its_content()
    {
        var board = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Board")!);
        Assert.Equal("CakeEaster", board.GetInChildren<RecipeCardButton>()!.m_RecipeName);
        // The Easter drawing has to replace the ordinary picture, not lie on top of it.
        Assert.Equal((true, false), (IsSeen(board.Transform, "Easter"), IsSeen(board.Transform, "Picture")));
    }

    [Fact]
    public void A_pattern_stays_with_what_it_is_on()
    {
        var thing = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Thing")!);
        thing.Transform.Position = new Vector3(30, 40);
        thing.Transform.LocalEuler = new Vector3(0, 0, 90);
        thing.Transform.LocalScale = new Vector3(4, 4, 1);
        game.Host.Seconds(0.1f);
        var material = thing.Get<MeshPainter>()!.OwnMaterial!;
        // The expected scale is the present one divided by that of the template: 4 / 2 = 2 across
        // and 4 / 4 = 1 upwards. The angle below is in radians, so 90 degrees become half of pi.
        Assert.Equal((new Vector4(30, 40), new Vector4(2, 1)), (material.GetVector("_ObjectPosition"), material.GetVector("_ObjectScale")));
        Assert.Equal(MathF.PI / 2, material.GetFloat("_Rotation"), 3);
    }
}
