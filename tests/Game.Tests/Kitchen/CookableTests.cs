/*
 * Sends heat to patties, cakes and cookies as CookableRatioUpdate events and checks how raw,
 * cooked and burnt pictures fade into each other. Heat is the common entry: the food copied from
 * the templates in the game field reacts to the event without being called directly. Ratios up to
 * 0.8 cook, 0.95 burns, and 0 starts over with raw patties and cakes. The last test is apart from
 * this and drags the patty press with a played script.
 */
using Corvel.Game.Tests.Play;
using Corvel.QZB;
using Corvel.QZB.GameEvents;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Kitchen;

public sealed class CookableTests : IDisposable
{
    const string Sprite = "<CorvelSprite _atlasData='Sprites/Grill' _currentSprite='PattyRawTop'/>";
    /// <summary>
    /// Baked lists Red2 twice, and the cookie test expects green, so the later entry wins. The
    /// cake's offset of 40 is the full rise its test calculates with.
    /// </summary>
    readonly CookingGame game = new(
        (
            "Prefabs/Patty.template.xml",
            $"<object name='Patty'><Cookable _sprites='#Raw' _burnedSpriteNames='PattyBurntTop' _cookedSprites='#Cooked'/><object name='Raw'>{Sprite}</object><object name='Cooked'>{Sprite}</object></object>"
        ),
        (
            "Prefabs/Cake.template.xml",
            $"<object name='Cake'><CookableCake _cakeTransform='#Raw' _cookedCakeOffset='40' _sprites='#Raw' _cookedSprites='#Cooked' _burntSprites='#Burnt' _dough='#Dough'/><object name='Raw'>{Sprite}</object><object name='Dough'>{Sprite}</object><object name='Cooked'>{Sprite}</object><object name='Burnt'>{Sprite}</object></object>"
        ),
        (
            "Prefabs/Baked.asset.xml",
            "<StringToColorMap><_pairs><item Key='Red2' Value='#FF00FF'/><item Key='Red2' Value='#00FF00'/></_pairs></StringToColorMap>"
        ),
        ("Prefabs/Burnt.asset.xml", "<StringToColorMap><_pairs><item Key='Red2' Value='#0000FF'/></_pairs></StringToColorMap>"),
        (
            "Prefabs/Sheet.template.xml",
            "<object name='Sheet'><CookiesCookable _bakedColorMap='Prefabs/Baked' _burntColorMap='Prefabs/Burnt'/></object>"
        )
    );

    public void Dispose() => game.Dispose();

    static CorvelSprite Part(SceneObject food, string name) => food.Child(name)!.Get<CorvelSprite>()!;

    static void Heat(params float[] ratios)
    {
        // The two flags switch on at 0.8 and 0.9, so 0.95 sends both as true and 0.4 neither.
        // Cooking is complete at 0.8, which is why expected alphas are the ratio divided by 0.8.
        foreach (float ratio in ratios)
            CookableRatioUpdate.Send(ratio, ratio >= 0.8f, ratio >= 0.9f, 0.8f);
    }

    [Fact]
    public void A_patty_never_gets_rawer_until_there_is_a_new_one()
    {
        var patty = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Patty")!);
        // The drop to 0.4 has to be ignored: the alpha stays at 0.5 / 0.8 = 0.625, not 0.4 / 0.8 =
        // 0.5.
        Heat(0.2f, 0.5f, 0.4f);
        Assert.Equal(0.625f, Part(patty, "Cooked").Alpha, 0.001f);
        Heat(0.95f);
        // The burnt picture is put on the raw sprite, so the cooked one above must vanish to let
        // it be seen.
        Assert.Equal(("PattyBurntTop", 0f), (Part(patty, "Raw").CurrentSprite, Part(patty, "Cooked").Alpha));
        Heat(0);
        Assert.Equal("PattyRawTop", Part(patty, "Raw").CurrentSprite);
    }

    [Fact]
    public void A_cake_rises_and_sinks_again_when_it_burns()
    {
        var cake = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Cake")!);
        (float, float, float, float) Look() =>
            (Part(cake, "Raw").Transform.LocalPosition.Y, Part(cake, "Raw").Alpha, Part(cake, "Cooked").Alpha, Part(cake, "Burnt").Alpha);
        Heat(0.4f);
        // Half cooked, as 0.4 / 0.8 = 0.5, and therefore raised by half of the offset: 40 * 0.5 =
        // 20.
        Assert.Equal((20, 1, 0.5f, 0), Look());
        Assert.Equal(1, Part(cake, "Dough").Alpha); // nothing shows through
        Heat(0.8f, 0.95f);
        game.Host.Seconds(0.7f);
        Heat(0.95f); // still hot: it starts to burn anew
        game.Host.Seconds(0.7f);
        // 1.4 seconds after the first burning heat the burnt layer is still not full, though 1.2
        // seconds after the second one it is. The repeated event must have started the fade again.
        Assert.InRange(Part(cake, "Burnt").Alpha, 0.5f, 0.9f);
        game.Host.Seconds(0.5f);
        // Burnt through, the cake has sunk from its full rise of 40 to 25.
        Assert.Equal((25, 0, 0, 1), (MathF.Round(Look().Item1), Look().Item2, Look().Item3, Look().Item4));
        Heat(0);
        Assert.Equal((0, 1, 0, 0), Look());
        Assert.Equal(0, Part(cake, "Dough").Alpha);
    }

    [Fact]
    public void A_cookie_lies_there_raw_baked_and_burnt()
    {
        var sheet = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Sheet")!).Get<CookiesCookable>()!;
        var (cookie, place) = (new SceneObject("Cookie").Add<MeshPainter>(), new SceneObject("Place"));
        cookie.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Unlit Transparent")!) { Color = new Color(1, 0, 0) };
        sheet.AddCookieToAnchor(cookie.Transform, place.Transform, "Red2");
        // Adding the cookie leaves three pictures under the place, for raw, baked and burnt, with
        // a material of their own that can be read here.
        Color Of(string name) => place.Child(name)!.Get<Renderer>()!.OwnMaterial!.Color;
        Heat(0.4f);
        // Resuming must not set off the burning fade. The 1.2 seconds afterwards would be long
        // enough for it to show in the burnt picture's alpha.
        PauseManager.Instance.Pause();
        PauseManager.Instance.Resume();
        game.Host.Seconds(1.2f); // a pause burns nothing
        Assert.Equal(
            [new Color(1, 0, 0), new Color(0, 1, 0, 0.5f), new Color(0, 0, 1, 0)],
            new[] { Of("RawCookieVisual"), Of("Cookie"), Of("BurntCookieVisual") }
        );
        Heat(0.95f);
        game.Host.Seconds(1.2f);
        Assert.Equal([0, 0, 1], new[] { Of("RawCookieVisual").A, Of("Cookie").A, Of("BurntCookieVisual").A });
    }

    [Theory, InlineData(-200, false), InlineData(-400, true)]
    public void A_press_let_go_too_early_springs_back(float pushed, bool isDone)
    {
        int pressed = 0;
        GameEventDispatcher.AddEventHandler<PattyPressEvent>(_ => pressed++);
        var press = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/ApplianceTool/PattyPress")!).Get<PattyPressTool>()!;
        press.Transform.Position = new Vector3(0, 210);
        game.Host.Frame();
        press.OnItemDisplayed();
        // From 210, a push of 200 ends at 10 and is too short, so the press returns to 210 without
        // an event. A push of 400 would end at -190, but the press stops at -27 and reports once.
        game.Host.Play($"drag PattyPress(Clone) to PattyPress(Clone) +0,{pushed} in 0.3\nwait 0.5");
        Assert.Equal((isDone ? 1 : 0, isDone ? -27f : 210f), (pressed, press.Transform.Position.Y));
    }
}
