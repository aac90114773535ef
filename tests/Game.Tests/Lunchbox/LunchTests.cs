/*
 * Tests lunchtime, from packing a dish to its last bite or sip. Some tests load a dish through
 * FoodConsumptionController, which must load, display and then enable it before it can be
 * consumed; others work directly on BittenPicture or on DishPlace, which fits dishes into a room.
 * Photograph stores drawn pictures under the names that Serve's dish loads by, so it has to run
 * first. The pictures are 200 pixels square, and alpha tells what is left of them.
 */
using Corvel.QZB;
using Corvel.QZB.Desserts.Milkshake;
using Corvel.Saving;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Lunchbox;

public sealed class LunchTests : IDisposable
{
    readonly Play.CookingGame game = new();
    TestHost host => game.Host;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Soup_is_drunk_to_the_last_drop_and_its_toppings_go_with_it()
    {
        var save = SaveManager.Instance;
        // The saved choices must be there before the soup is loaded, as its colour and its two
        // toppings are made from them.
        save.Save(GameConstants.SOUP_SAVED_COLOR_KEY, "RGBA(1, 0.5, 0.25, 1)");
        save.Save(GameConstants.SOUP_SAVED_THERMOS_KEY, "Thermos3");
        save.Save("SOUP_SAVED_DATA", """{"DynamicAddingCroutons":1,"DynamicAddingParsley":1}""");
        var food = new SceneObject("Food").Add<FoodConsumptionController>();
        food.m_EatingObjectLoader = food.Owner.Add<LunchBoxEatingObjectLoader>();
        bool isOver = false;
        food.LoadConsumptionItem("Soup", new SceneObject("Box").Transform);
        var drink = food.GetConsumptionItem()!.Get<LunchboxDrinkingItem>()!;
        var toppings = drink.ToppingsAnchor!.Owner.GetAllInChildren<CorvelSprite>(true);
        Assert.Equal((false, 2, new Color(1, 0.5f, 0.25f)), (drink.Owner.Active, toppings.Count, drink.LiquidColor));
        food.DisplayConsumptionItem(true);
        host.Seconds(0.5f);
        drink.OnDrinkingElementTouched();
        host.Seconds(0.5f);
        Assert.Equal(1, drink.CompleteRatio); // not lunchtime yet
        food.EnableConsumption(true, () => isOver = true); // for the finger that could not wait, too
        host.Seconds(2);
        // Drinking takes 0.35 a second, so two seconds leave 0.3. The finger has been down since
        // before the meal was enabled and needs no new touch.
        Assert.Equal((0.3f, 1f), (MathF.Round(drink.CompleteRatio, 2), toppings[0].Color.A));
        host.Seconds(0.5f);
        // Toppings stay solid down to a quarter and then fade with the rest: about 0.125 is left
        // here, which gives an alpha of about 0.5.
        Assert.Equal(4 * drink.CompleteRatio, toppings[1].Color.A, 3);
        drink.OnDrinkingElementReleased();
        host.Seconds(1);
        // Lifting the finger stops the drinking, so the meal is not over after another second.
        Assert.False(isOver);
        drink.OnDrinkingElementTouched();
        host.Seconds(1);
        Assert.Equal((true, 0f, 0f), (isOver, drink.CompleteRatio, toppings[0].Color.A));
        // The finished meal also clears what was saved for it.
        Assert.Equal(("", ""), (save.Load(GameConstants.SOUP_SAVED_COLOR_KEY, ""), save.Load(GameConstants.SOUP_SAVED_THERMOS_KEY, "")));
    }

    [Fact]
    public void A_glass_gets_empty_only_under_the_finger_and_what_lies_on_top_is_eaten_first()
    {
        var shake = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/Dessert/Milkshake")!).Get<Milkshake>()!;
        host.Seconds(0.1f);
        shake.LiquidMixture!.SetMixtureRatio(1);
        // Hands the mixed shake over to lunch. LoadConsumptionItem then serves this very object,
        // which is why the straw and the syrup can be read from shake below.
        RecipeManager.Instance.KeepForLunch(shake);
        var food = new SceneObject("Food").Add<FoodConsumptionController>();
        int meals = 0;
        food.LoadConsumptionItem("Milkshake", new SceneObject("Box").Transform);
        food.DisplayConsumptionItem(true);
        food.EnableConsumption(true, () => meals++);
        var drink = food.GetConsumptionItem()!.Get<LunchboxDrinkingItem>()!;
        var straw = shake.Get<Drink>()!.Straw!;
        float height = straw.Position.Y;
        // Three sips of 0.75 seconds must not empty the glass, but the fourth, 3 seconds in all,
        // must.
        for (int sips = 1; sips <= 4; sips++)
        {
            Assert.Equal(0, meals);
            drink.OnDrinkingElementTouched();
            host.Seconds(0.75f);
            drink.OnDrinkingElementReleased();
            float left = drink.CompleteRatio;
            host.Seconds(1);
            // Nothing is drunk in the second after the finger has left, and the syrup on top is
            // gone after the first sip.
            Assert.Equal((left, false), (drink.CompleteRatio, shake.SyrupHandler!.Owner.Active));
            Assert.True(straw.Position.Y <= height);
            height = straw.Position.Y;
        }
        Assert.Equal((1, 0), (meals, drink.CompleteRatio));
        // The eaten shake must not be kept for another lunch.
        Assert.Null(RecipeManager.Instance.TakeLunch());
    }

    [Fact]
    public void A_friend_answers_one_hand_while_the_other_holds_the_soup()
    {
        var friend = new SceneObject("Friend").Add<Ticklish>();
        friend.m_Wobbles = true;
        friend.Owner.Add<BoxShape>().Size = new Vector3(100, 100, 10);
        // One finger rests at 60,60, away from the friend, while a second touches the friend, who
        // must still react.
        host.Play("wait 0.1\nhold 60,60 for 0.2\nand touch 512,384");
        Assert.NotEqual(0, friend.Transform.Squash);
    }

    const int PhotoSize = 200;

    static void Photograph(string name, Func<int, int, bool> isThere) =>
        GenericFunctions.SaveTexture(Path.Combine(Paths.Data, "Eating"), name, Draw(isThere));

    static Texture Draw(Func<int, int, bool> isThere)
    {
        // Four bytes a pixel, row by row. What is there becomes opaque white, and the rest stays
        // transparent black.
        byte[] pixels = new byte[PhotoSize * PhotoSize * 4];
        for (int i = 0; i < PhotoSize * PhotoSize; i++)
            if (isThere(i % PhotoSize, i / PhotoSize))
                pixels.AsSpan(i * 4, 4).Fill(byte.MaxValue);
        return new Texture(PhotoSize, PhotoSize) { Pixels = pixels };
    }

    /// <summary>
    /// A square with the same limits for x and y. The lower limit belongs to it, the upper does
    /// not.
    /// </summary>
    static bool IsIn(int from, int to, int x, int y) => x >= from && x < to && y >= from && y < to;

    RecipeEatingData Serve(string dish)
    {
        var food = new SceneObject("Food").Add<FoodConsumptionController>();
        food.LoadConsumptionItem(dish, new SceneObject("Box").Transform);
        food.DisplayConsumptionItem(true);
        host.Frames(2);
        food.EnableConsumption(true, null);
        food.GenerateEatingCanvasCheckpoints();
        return food.GetConsumptionItem()!.Get<RecipeEatingData>()!;
    }

    /// <summary>
    /// Bites at three quarters of the width and height of the food, around pixel (150, 150) of a
    /// 200 pixel picture.
    /// </summary>
    static void BiteUpperRight(RecipeEatingData served)
    {
        var seen = served.m_FoodRenderer!.Bounds;
        served.m_FoodCanvasEvaluation!.BiteAt((Vector2)seen.Min + (Vector2)seen.Size * 0.75f, Texture.White);
    }

    [Fact]
    public void Cake_fills_its_paper_until_all_above_it_is_eaten()
    {
        Photograph("Cupcake_Eatable", (x, y) => IsIn(20, 180, x, y));
        Photograph("Cupcake_FoodProp", (x, y) => IsIn(20, 180, x, y) && y < 60);
        Photograph("Cupcake_FoodRest", (x, y) => IsIn(20, 180, x, y) && y < 80);
        var served = Serve("Cupcake");
        // Looks at the alpha of pixel (100, 70). The prop alone ends below row 60 and the rest
        // reaches to row 80, so something is seen here only while the rest is shown. The texture
        // is fetched anew on each call, as a bite may change it.
        bool IsFilled() =>
            served.m_FoodPropRenderer!.OwnMaterial!.GetTexture("_SrcTex")!.LookAtPixels()[(70 * PhotoSize + 100) * 4 + 3] > 0;
        var food = served.m_FoodCanvasEvaluation!;
        Assert.True(IsFilled());
        while (IsFilled())
            food.BiteAt((Vector2)served.m_FoodRenderer!.Bounds.Center, Texture.White);
        // Once the paper is no longer filled there must still be something to eat, and each
        // further bite must take some of it.
        Assert.False(food.IsCompleted);
        while (!food.IsCompleted)
            Assert.NotNull(food.BiteAt((Vector2)served.m_FoodRenderer!.Bounds.Center, Texture.White));
    }

    [Fact]
    public void Crumbs_have_the_colours_of_the_food_without_its_outlines()
    {
        byte[] pixels = new byte[PhotoSize * PhotoSize * 4];
        for (int y = 20; y < 180; y++)
        for (int x = 20; x < 180; x++)
        {
            // Makes stripes 20 pixels wide with green at 100 and 255 in turn, each with a dark
            // outline in its first 5 pixels. So x = 43 is outline, x = 50 has 100 and x = 70 has
            // 255.
            int stripe = x % 40 < 20 ? 100 : 255;
            var pixel = pixels.AsSpan((y * PhotoSize + x) * 4, 4);
            (pixel[1], pixel[3]) = ((byte)(x % 20 < 5 ? 0 : stripe), byte.MaxValue);
        }
        var food = new BittenPicture(new Texture(PhotoSize, PhotoSize) { Pixels = pixels }, null, null);
        var crumbs = food.BiteAt(new Vector2(100, 180), Texture.White).Colors;
        Assert.NotEmpty(crumbs);
        // Neither the outline's 0 nor a blend of two stripes may turn up among the crumbs.
        Assert.All(crumbs, color => Assert.True((int)MathF.Round(color.G * byte.MaxValue) is 100 or 255));
    }

    /// <summary>So wide that neighbours overlap.</summary>
    static PhotographedThing Fruit(int left, byte color)
    {
        PhotographedThing fruit = new([], []);
        // Adding left to the row and taking 60 off cancels the shift of the square, so each fruit
        // covers rows 60 to 129 wherever it stands. Fruits at 20 and 80 share the columns 80 to
        // 89.
        for (int i = 0; i < PhotoSize * PhotoSize; i++)
            if (IsIn(left, left + 70, i % PhotoSize, i / PhotoSize + left - 60))
            {
                fruit.Places.Add(i);
                fruit.Colors.AddRange([color, color, color, byte.MaxValue]);
            }
        return fruit;
    }

    [Theory]
    [InlineData(30, 0)]
    [InlineData(150, 1)]
    public void Of_fruits_that_overlap_one_is_eaten_whole_and_nothing_of_it_stays(int touched, int eaten)
    {
        // Painted in this order, the second fruit hides the first where they overlap. The tap at
        // 30 hits only the first; the one at 150 is just past the right edge of the second and
        // must still take it.
        PhotographedThing[] fruits = [Fruit(20, 100), Fruit(80, 200)];
        byte[] pixels = new byte[PhotoSize * PhotoSize * 4];
        foreach (var fruit in fruits)
            fruit.PaintOver(pixels);
        var food = new BittenPicture(new Texture(PhotoSize, PhotoSize) { Pixels = pixels }, null, null, 60, fruits);
        food.BiteAt(new Vector2(touched, 90), Texture.White);
        var other = fruits[1 - eaten];
        byte[] seen = food.Picture.LookAtPixels();
        Assert.Equal(other.Places.Count, food.Food.Left);
        // Checks the shared columns too: if the upper fruit is eaten, the lower one must show its
        // own colour there again.
        Assert.All(other.Places, place => Assert.Equal(other.Colors[0], seen[place * 4]));
    }

    [Fact]
    public void A_cake_may_look_just_like_its_plate()
    {
        var (plate, cake, both) = (
            Draw((x, y) => y < 100),
            Draw((x, y) => IsIn(40, 160, x, y)),
            Draw((x, y) => y < 100 || IsIn(40, 160, x, y))
        );
        SaveDessertManager.MarkFood(plate, null);
        SaveDessertManager.MarkFood(both, cake);
        // In rows 40 to 99 the cake cannot be told from the white plate by its pixels. The marks
        // made above must give the whole square of 120 by 120 nevertheless.
        Assert.Equal(120 * 120, new BittenPicture(both, plate, null).Food.Size);
    }

    [Fact]
    public void What_lies_on_a_cake_is_eaten_in_one_piece()
    {
        Photograph("Cake_Eatable", (x, y) => IsIn(20, 180, x, y));
        Photograph("Cake_Topping", (x, y) => IsIn(120, 170, x, y) || IsIn(30, 50, x, y));
        var served = Serve("Cake");
        int Left(int x, int y) => served.Toppings!.OwnMaterial!.GetTexture("_SrcTex")!.LookAtPixels()[(y * PhotoSize + x) * 4 + 3];
        Assert.Equal((255, 255, 255), (Left(121, 121), Left(169, 169), Left(40, 40)));
        BiteUpperRight(served);
        // Both far corners of the bitten topping are gone, though one bite need not reach them,
        // while the small topping at the other side is untouched.
        Assert.Equal((0, 0, 255), (Left(121, 121), Left(169, 169), Left(40, 40)));
    }

    [Fact]
    public void The_inside_of_a_bitten_cake_has_no_straight_side()
    {
        var cake = new BittenPicture(Draw((x, y) => IsIn(20, 180, x, y)), null, Draw((x, y) => x == 100 && y < 40));
        cake.BiteAt(new Vector2(180, 60), Texture.White);
        byte[] left = cake.Picture.LookAtPixels();
        // Gives the last column of a row that is still more than half opaque, which is the right
        // edge of what is seen.
        int End(int y) => Enumerable.Range(0, PhotoSize).Last(x => left[(y * PhotoSize + x) * 4 + 3] > byte.MaxValue / 2);
        // The food's own grid starts 19 pixels into the picture, so column 160 is the picture's
        // column 179, the cake's last. This finds the first row above the bite where the cake is
        // still whole up to its right side.
        int top = Enumerable.Range(60, 120).First(y => cake.Food.IsLeft[(y - 19) * cake.Food.Width + 160]);
        // In the 30 rows below that, the edge must end at several different columns: a single one
        // would be a straight side.
        Assert.InRange(Enumerable.Range(top - 35, 30).Select(End).Distinct().Count(), 3, 10);
    }

    [Fact]
    public void A_pick_falls_over_once_nothing_holds_it()
    {
        Photograph("Sandwich_Eatable", (x, y) => IsIn(20, 180, x, y));
        Photograph("Sandwich_FoodInside", (x, y) => x == 100 && y < 10);
        // Two picks, 5 wide and 30 high, stand in the food with 20 of their pixels, as the food
        // ends at row 180.
        Photograph("Sandwich_OnFood", (x, y) => (x is >= 160 and < 165 || x is >= 40 and < 45) && y is >= 160 and < 190);
        var served = Serve("Sandwich");
        BiteUpperRight(served);
        host.Seconds(1);
        var picks = served.GetAllInChildren<MeshPainter>().FindAll(painter => painter.Owner.Name == "Piece");
        var (left, right) = (picks.Find(pick => pick.Bounds.Center.X < 0)!, picks.Find(pick => pick.Bounds.Center.X > 0)!);
        // A standing pick is higher than wide and a fallen one wider than high. Only the right one
        // has lost its hold.
        Assert.True(left.Bounds.Size.Y > left.Bounds.Size.X && right.Bounds.Size.X > right.Bounds.Size.Y);
    }

    [Fact]
    public void A_bow_comes_down_as_soon_as_nothing_is_below_its_middle()
    {
        Photograph("Burger_Eatable", (x, y) => IsIn(20, 180, x, y));
        // Draws a bar with a thin leg at each end. Its middle is at column 110; the left leg
        // stands over the food far from the bite, and the right one is already beside the food.
        Photograph("Burger_OnFood", (x, y) => x is >= 30 and < 190 && y is >= 170 and < 198 && (y >= 190 || x is < 35 or >= 185));
        var served = Serve("Burger");
        var bow = served.GetAllInChildren<MeshPainter>().Find(painter => painter.Owner.Name == "Piece")!;
        float height = bow.Bounds.Min.Y;
        BiteUpperRight(served);
        host.Seconds(1);
        // The bow must come down although there is still food under its left leg.
        Assert.True(bow.Bounds.Min.Y < height - 10);
    }

    [Theory]
    [InlineData(300, 300, 0)]
    [InlineData(60, 50, 200)]
    [InlineData(900, 200, -80)]
    [InlineData(100, 400, 0)] // looks out above
    public void A_dish_fills_its_room_in_the_lunchbox_and_stays_inside(float width, float height, float besideItsOrigin)
    {
        var dish = new SceneObject("Dish");
        var picture = new SceneObject("Picture", dish);
        picture.Transform.LocalPosition = new Vector3(besideItsOrigin, besideItsOrigin);
        picture.Transform.LocalScale = new Vector3(width, height, 1);
        picture.Add<MeshHolder>().Mesh = Mesh.Quad();
        var seen = picture.Add<MeshPainter>();
        dish.Active = false; // a shut lid has hidden it
        var room = new Box(new Vector3(10, -100, 0), new Vector3(500, 250, 10));
        // Fill has to measure the dish while it is inactive, and with its picture away from its
        // origin.
        DishPlace.Fill(room, dish);
        dish.Active = true;
        var (from, to) = (seen.Bounds.Min, seen.Bounds.Max);
        Assert.Equal(room.Center.X, seen.Bounds.Center.X, 1);
        // The dish is centred, so checking the left side covers the right side as well.
        Assert.InRange(from.X, room.Min.X - 0.1f, room.Center.X);
        Assert.InRange(from.Y, room.Min.Y - 0.1f, room.Center.Y);
        // Only a dish that is higher than wide may look out above, by at most a quarter of the
        // room's height.
        Assert.InRange(to.Y, room.Center.Y, room.Max.Y + (height > width ? room.Size.Y / 4 : 0.1f));
        // The dish must touch the left side or the bottom, or it would be smaller than the room
        // allows.
        Assert.True(MathF.Abs(from.X - room.Min.X) < 0.1f || MathF.Abs(from.Y - room.Min.Y) < 0.1f);
    }

    [Theory]
    [InlineData(650, 420, -210)] // lies
    [InlineData(300, 200, 0)] // stands, and is small
    [InlineData(300, 600, 0)]
    public void A_finished_dish_is_shown_large_with_its_foot_in_the_middle_of_its_place(float width, float height, float foot)
    {
        var dish = new SceneObject("Dish");
        // The middle is set so that the picture's lower edge is at foot: -210 with a height of 420
        // centres it on the origin, and 0 stands it there.
        var seen = Picture(dish, foot + height / 2, width, height);
        dish.Transform.Position = new Vector3(0, -250);
        var room = new Box(new Vector3(0, -150, 0), new Vector3(500, 400, 10));
        DishPlace.Present(room, dish);
        var (size, from) = (seen.Bounds.Size, seen.Bounds.Min);
        Assert.Equal(width / height, size.X / size.Y, 3);
        // Dishes of any shape must come out about equally large, so the area is checked and not
        // the height. Only the width is held to the room.
        Assert.InRange(size.X * size.Y, 0.75f * room.Size.X * room.Size.Y, 1.01f * room.Size.X * room.Size.Y);
        Assert.InRange(size.X, 0, room.Size.X + 0.1f);
        Assert.Equal(room.Center.X, seen.Bounds.Center.X, 1);
        // The bottom of the room must fall into the lowest quarter of the dish.
        Assert.InRange(room.Min.Y, from.Y, from.Y + size.Y / 4);
    }

    [Fact]
    public void A_finished_dish_stands_on_the_middle_of_its_plate_not_on_the_shadow_below()
    {
        var dish = new SceneObject("Dish");
        var place = new SceneObject("Place", dish).Add<RecipeItemAnchor>();
        place.m_AnchorType = "PlateAnchor";
        var plate = Picture(dish, 0, 460, 200);
        // This shadow reaches down to -120, below the plate's lower edge at -100, and the food
        // above goes up to 300. Neither may shift the dish: the plate set on the anchor decides,
        // and its middle goes to the bottom of the room.
        Picture(dish, -70, 450, 100);
        Picture(dish, 150, 200, 300);
        place.SetItem("Plate", plate);
        var room = new Box(new Vector3(0, -150, 0), new Vector3(500, 400, 10));
        DishPlace.Present(room, dish);
        Assert.Equal(room.Min.Y, plate.Bounds.Center.Y, 1);
    }

    static MeshPainter Picture(SceneObject dish, float middle, float width, float height)
    {
        var picture = new SceneObject("Picture", dish);
        picture.Transform.LocalPosition = new Vector3(0, middle);
        picture.Transform.LocalScale = new Vector3(width, height, 1);
        picture.Add<MeshHolder>().Mesh = Mesh.Quad();
        return picture.Add<MeshPainter>();
    }

    [Fact]
    public void What_was_chosen_for_a_dish_comes_with_it_as_often_as_it_was_chosen()
    {
        SaveManager.Instance.Save("SOUP_SAVED_DATA", """{"DynamicAddingCroutons":1,"DynamicAddingParsley":2}""");
        var loader = new SceneObject("Loader").Add<LunchBoxEatingObjectLoader>();
        var soup = new SceneObject("Soup");
        loader.FoodAnchor = soup.Transform;
        loader.LoadAssetsFor("Soup");
        // One portion of croutons and two of parsley make three children.
        Assert.Equal(3, soup.Children.Count);
    }

    [Fact]
    public void Pieces_fall_one_after_the_other_into_their_places()
    {
        var layer = new SceneObject("Berries") { Tag = "IngredientLayer" }.Add<IngredientLayer>();
        layer.m_SpriteRevealInterval = 0.2f;
        for (int i = 0; i < 3; i++)
        {
            var piece = new SceneObject("Piece", layer.Owner).Add<CorvelSprite>();
            piece.Transform.LocalPosition = new Vector3(i * 50, 0);
            layer.m_LayerSprites.Add(piece);
        }
        // Init is not handed the layer, so the shower has to find it by itself; apart from
        // "(Clone)" it bears the layer's name.
        var shower = new SceneObject("Berries(Clone)").Add<NoParticlesSystemDroppableIngredients>();
        var watcher = new Watcher();
        shower.RegisterObserver(watcher);
        shower.Init(default, 0, null);
        var pieces = layer.m_LayerSprites.ToArray();
        shower.StartDropping();
        host.Seconds(0.1f);
        // The pieces start 0.2 seconds apart, so after 0.1 seconds only the first is seen.
        Assert.Equal([true, false, false], pieces.Select(p => p!.Owner.Active));
        host.Seconds(0.65f);
        // After 0.75 seconds even the last piece, started at 0.4, lies at its place in the layer.
        // The observers hear of the end only later, and only once.
        Assert.All(pieces, p => Assert.Equal((layer.Owner, 0f), (p!.Owner.Parent, MathF.Round(p.Transform.Position.Y))));
        Assert.Equal(0, watcher.Times);
        host.Seconds(0.6f);
        Assert.Equal(1, watcher.Times);
    }

    sealed class Watcher : IObserver
    {
        public int Times;

        public void OnNotify(ISubject subject, object? argument) => Times++;
    }
}
