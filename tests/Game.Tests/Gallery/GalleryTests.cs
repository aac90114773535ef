/*
 * Checks that GalleryItemManager keeps lunchboxes as numbered files, without gaps and without
 * losses when files are missing, refused or half moved, and then plays the views that show or make
 * them. Keep stores a lunchbox, Shelf tells what the manager lists and Files what lies on the
 * disk. A new run is imitated by Statics.Reset followed by Paths.Use on the same folder, after
 * which Gallery reads the disk again. The later tests start the whole game with WholeGame and
 * drive it by touch scripts.
 */
using Corvel.Flow;
using Corvel.Game.Tests.Play;
using Corvel.QZB;
using Corvel.Saving;
using Corvel.Sprites;
using Corvel.UI.Dialogs;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Gallery;

public sealed class GalleryTests : IDisposable
{
    readonly TestHost host = new();
    readonly string folder;
    /// <summary>
    /// Four different shades, so that a picture stored or loaded in the place of another is
    /// noticed.
    /// </summary>
    readonly Texture[] pictures = [Picture(1), Picture(2), Picture(3), Picture(4)];

    /// <summary>
    /// The host is made by its field initialiser, which runs before this, so Paths.Data is read
    /// with the host in place.
    /// </summary>
    public GalleryTests() => folder = Path.Combine(Paths.Data, "Gallery");

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Asks for the instance each time. A stored reference would still point to the old manager
    /// after Statics.Reset.
    /// </summary>
    static GalleryItemManager Gallery => GalleryItemManager.Instance;

    /// <summary>
    /// Every byte gets the shade, then each fourth byte, the alpha, is set to 255. The tests can
    /// therefore tell a picture by its first byte.
    /// </summary>
    static Texture Picture(byte shade)
    {
        var made = new Texture(4, 2);
        Array.Fill(made.Pixels, shade);
        for (int i = 3; i < made.Pixels.Length; i += 4)
            made.Pixels[i] = 255;
        return made;
    }

    /// <summary>
    /// Saving destroys the thumbnail, so each call makes a new one unless the test brings its own.
    /// The other four pictures are used again from call to call.
    /// </summary>
    bool Keep(string? shape, Texture? thumbnail = null) =>
        Gallery.SaveLunchboxPhotosToGallery(shape, thumbnail ?? Picture(9), pictures[0], pictures[1], pictures[2], pictures[3]);

    /// <summary>
    /// Ordinal order makes the list the same on each machine. Folders are left out, which matters
    /// where a test puts a folder in the place of a file.
    /// </summary>
    string Files() => string.Join(" ", Directory.GetFiles(folder).Select(Path.GetFileName).Order(StringComparer.Ordinal));

    string Shelf() => string.Join(" ", Gallery.GalleryItems.Select(i => $"{i.ItemIndex}:{i.ShapeID}"));

    [Fact]
    public void A_kept_lunchbox_is_there_again_in_the_next_run()
    {
        var thumbnail = Picture(9);
        Assert.True(Keep("Heart", thumbnail));
        Assert.True(thumbnail.IsDestroyed);
        Assert.False(Keep("Heart", thumbnail)); // the same one is not kept twice
        Assert.Equal("Data_0.bin HighResGlitter_0.png HighResSticker_0.png HighRes_0.png ThumbnailSticker_0.png Thumbnail_0.png", Files());
        // The manager in memory is forgotten and only the files stay. The paths have to be set
        // again before the gallery is touched.
        Statics.Reset();
        Paths.Use(host.DataFolder);
        var item = Assert.Single(Gallery.GalleryItems);
        byte Shade(Texture? picture) => picture!.Pixels[0];
        // Shade 9 is the thumbnail and 1 to 4 are the pictures in the order in which Keep hands
        // them over.
        Assert.Equal(
            ("Heart", 9, 1, 2, 3, 4),
            (
                item.ShapeID,
                Shade(item.Thumbnail),
                Shade(item.FullResolutionTexture),
                Shade(item.ThumbnailStickerTexture),
                Shade(item.FullResolutionStickerTexture),
                Shade(item.FullResolutionGlitter)
            )
        );
        var shown = item.Thumbnail!;
        // Cleaning frees the textures but keeps the files, so the same item can load its pictures
        // again.
        Gallery.CleanGallery();
        Assert.True(shown.IsDestroyed && item.LoadThumbnail(false) && item.LoadFullResolution(false));
    }

    [Fact]
    public void Places_are_numbered_without_gaps()
    {
        Assert.False(Keep(""));
        foreach (string shape in new[] { "A", "B", "C" })
            Keep(shape);
        // Place 7 does not exist, and removing it still counts as success. Removing place 0 moves
        // B and C up by one.
        Assert.True(Gallery.RemoveFromGallery(7) && Gallery.RemoveFromGallery(0));
        Assert.Equal("0:B 1:C", Shelf());
        Gallery.CleanGallery();
        Assert.Equal("0:B 1:C", Shelf());
        Assert.Null(Gallery.GetGalleryItem(2));
        Gallery.ResetGallery();
        Assert.Equal(("", 0), (Files(), Gallery.GalleryItems.Count));
    }

    /// <summary>
    /// A lunchbox stays as long as one of its two main pictures is left, and without its data it is
    /// named after the number of its place. With all its pictures gone it is dropped: for '*_1.png'
    /// the data file alone does not save B, and C moves up.
    /// </summary>
    [Theory]
    [InlineData("Thumbnail_1.png", "0:A 1:B 2:C")] // the large picture shows the same
    [InlineData("HighRes*_1.png", "0:A 1:B 2:C")]
    [InlineData("Data_1.bin", "0:A 1:Lunchbox1 2:C")]
    [InlineData("*_0.*", "0:B 1:C")]
    [InlineData("*_1.png", "0:A 1:C")]
    public void Who_takes_pictures_away_loses_no_other_lunchbox(string taken, string left)
    {
        foreach (string shape in new[] { "A", "B", "C" })
            Keep(shape);
        foreach (string file in Directory.GetFiles(folder, taken))
            File.Delete(file);
        Statics.Reset();
        Paths.Use(host.DataFolder);
        Assert.Equal(left, Shelf());
        Assert.All(Gallery.GalleryItems, item => Assert.True(item is { Thumbnail: not null, FullResolutionTexture: not null }));
        // A new lunchbox goes to the end of what is left, so it overwrites none of the others.
        Assert.True(Keep("D"));
        Assert.Equal($"{left} {Gallery.GalleryItems.Count - 1}:D", Shelf());
    }

    [Fact]
    public void More_lunchboxes_than_the_shelf_has_places_wait_for_it()
    {
        for (int i = 0; i < 10; i++)
            Keep($"{i}");
        string kept = Shelf();
        Statics.Reset();
        Paths.Use(host.DataFolder);
        Assert.Equal(kept, Shelf()); // else the next one would overwrite the newest
    }

    [Fact]
    public void A_long_name_is_stored_behind_its_length_and_a_damaged_one_is_none()
    {
        Keep("Heart");
        var item = Gallery.GalleryItems[0];
        string name = new('x', 200);
        string file = Path.Combine(folder, "Data_0.bin");
        item.SaveData(name);
        // The length is written in groups of seven bits, lowest first: 200 = 1 * 128 + 72, and 72
        // with the high bit for 'more follows' is 0xC8, then comes 0x01.
        Assert.Equal([0xC8, 0x01, (byte)'x'], File.ReadAllBytes(file)[..3]);
        Assert.True(item.LoadShapeID(true));
        Assert.Equal(name, item.ShapeID);
        // The first has no length at all, the second promises nine bytes and holds one, and in the
        // third the length does not end within the five bytes an int may take. Each must give
        // false and not an exception.
        foreach (byte[] damage in new byte[][] { [], [9, 65], [255, 255, 255, 255, 255, 255] })
        {
            File.WriteAllBytes(file, damage);
            Assert.False(item.LoadShapeID(true));
        }
    }

    [Fact]
    public void What_the_disk_refuses_is_not_listed()
    {
        Keep("A");
        Directory.CreateDirectory(Path.Combine(folder, "Thumbnail_1.png")); // the last file that would be written
        Assert.False(Keep("B"));
        Assert.Equal("0:A", Shelf());
        // The files written before the refusal are taken away again, so no half lunchbox is found
        // at the next start.
        Assert.DoesNotContain("HighRes_1.png", Files());
        Directory.Delete(Path.Combine(folder, "Thumbnail_1.png"));
        Assert.True(Keep("B"));
        Assert.Equal("0:A 1:B", Shelf());
    }

    [Fact]
    public void No_lunchbox_is_lost_when_one_cannot_move_up()
    {
        foreach (string shape in new[] { "A", "B", "C" })
            Keep(shape);
        string held = Path.Combine(folder, "Data_0.bin");
        File.Delete(held);
        Directory.CreateDirectory(held); // like a file that another program holds
        Gallery.RemoveFromGallery(0);
        Assert.True(Keep("D"));
        // Place 0 cannot be filled, so B and C stay where they are and D goes behind them. A gap
        // is accepted here, as moving on regardless could overwrite a lunchbox.
        Assert.Equal("1:B 2:C 3:D", Shelf());
        Directory.Delete(held);
        Statics.Reset();
        Paths.Use(host.DataFolder);
        // With the obstacle gone, the next start closes the gap.
        Assert.Equal("0:B 1:C 2:D", Shelf());
    }

    /// <summary>
    /// Each lunchbox has six files. After 1, 3 or 5 moves B is split between places 0 and 1; after
    /// 8 B is complete, and C has moved two of its files.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(8)]
    public void Killed_while_the_lunchboxes_move_up_the_next_start_finds_all_of_them(int filesMoved)
    {
        foreach (string shape in new[] { "A", "B", "C" })
            Keep(shape);
        // Removes only the files of A. Unlike RemoveFromGallery it does not move the others up,
        // which the test does by hand below.
        Gallery.GalleryItems[0].DeleteItem();
        string[] order =
        [
            "Data_{0}.bin",
            "HighRes_{0}.png",
            "ThumbnailSticker_{0}.png",
            "HighResSticker_{0}.png",
            "HighResGlitter_{0}.png",
            "Thumbnail_{0}.png",
        ];
        // B moves completely before C begins, or the files of C would land on those of B. The
        // counter falls with each file, and once it is used up nothing more is moved.
        foreach (int from in (int[])[1, 2])
        foreach (string name in order)
            if (filesMoved-- > 0)
                File.Move(Path.Combine(folder, string.Format(name, from)), Path.Combine(folder, string.Format(name, from - 1)));
        Statics.Reset();
        Paths.Use(host.DataFolder);
        Assert.Equal("0:B 1:C", Shelf());
        // The names alone would not show a picture that was left behind, so each lunchbox has to
        // load its large pictures as well.
        Assert.True(Gallery.GalleryItems.All(i => i.LoadFullResolution(false)));
    }

    /// <summary>
    /// Five lunchboxes, two in a cell. Newest first, cell 0 holds 4 and 3, and cell 2 begins at 4 -
    /// 2 * 2 = 0 and has just one. Oldest first, cell 3 would begin at 6, beyond the last, and
    /// stays empty.
    /// </summary>
    [Theory]
    [InlineData(0, true, "GalleryItem_4 -50, GalleryItem_3 50")]
    [InlineData(2, true, "GalleryItem_0 -50")]
    [InlineData(0, false, "GalleryItem_0 -50, GalleryItem_1 50")]
    [InlineData(3, false, "")]
    public void A_tray_shows_the_newest_lunchboxes_first(int place, bool newestFirst, string expected)
    {
        for (int i = 0; i < 5; i++)
            Assert.True(Keep("Heart"));
        var room = new SceneObject("Room").Add<BoxShape>();
        // A width of 200 shared by two items gives each 100, with their centres at -50 and 50.
        room.Size = new Vector3(200, 100, 1);
        var thumbnail = new SceneObject("Thumbnail").Add<GalleryScrollDataCellItem>().Owner;
        var cell = new SceneObject("Cell").Add<GalleryScrollDataCell>();
        cell.LoadCellItems(place, room, isVertical: true, thumbnail, itemsPerCell: 2, newestFirst);
        Assert.Equal(expected, string.Join(", ", cell.CellItems.Select(i => $"{i.Name} {i.Transform.LocalPosition.X}")));
    }

    [Fact]
    public void Each_lunchbox_can_be_reached_in_the_tray_beside_the_photograph()
    {
        // Only the lunchbox at place 0 has another shape, so the name of what is shown tells
        // whether it was chosen.
        foreach (string shape in new[] { "Lunchbox8", "Lunchbox1", "Lunchbox1", "Lunchbox1", "Lunchbox1", "Lunchbox1" })
            Keep(shape);
        File.Delete(Path.Combine(folder, "HighResGlitter_0.png")); // somebody has taken it away
        WholeGame.Start(host, ["--scene", "Gallery"]);
        host.Play("wait view GALLERY\nwait 1\ntouch Slot3\nwait view GALLERY_POLAROID\nwait 1");
        string Shown() => SceneObject.FindFirst<GalleryPolaroidView>()!.m_PolaroidLunchboxAnchor!.Owner.Children.Single().Name;
        Assert.StartsWith("Lunchbox1", Shown());
        host.Play("drag GalleryItem_2 to GalleryItem_5 in 0.3\nwait 1");
        Assert.StartsWith("Lunchbox1", Shown()); // to push the tray chooses nothing
        host.Play("touch GalleryItem_0\nwait 0.5");
        // The missing glitter picture must not keep this lunchbox from being chosen and shown.
        Assert.StartsWith("Lunchbox8", Shown());
    }

    [Fact]
    public void A_lunchbox_that_is_revealed_again_while_it_grows_gets_its_full_size()
    {
        Keep("Lunchbox1");
        WholeGame.Start(host, ["--scene", "Gallery"]);
        host.Play("wait view GALLERY\nwait 1");
        var shelf = SceneObject.FindFirst<LunchboxGalleryController>()!;
        // Taken before the first reveal. A reveal that took the half-grown scale for the full size
        // would leave the lunchbox smaller than this.
        var size = shelf.Slots[0].Transform.LocalScale;
        for (int i = 0; i < 2; i++)
        {
            shelf.RevealLunchbox(0);
            host.Seconds(0.3f);
        }
        // The second reveal has now had 0.6 s, twice the time after which it broke into the first.
        host.Seconds(0.3f);
        Assert.Equal(size, shelf.Slots[0].Transform.LocalScale);
    }

    [Fact]
    public void Of_two_fingers_on_the_shelf_the_first_one_chooses()
    {
        Keep("Lunchbox1");
        WholeGame.Start(host, ["--recipe", "Cupcake", "--step", "9"]);
        host.Play(
            """
            wait view REVEAL_PAYOFF within 20
            wait object Gift/Box within 10
            wait 1
            repeat 3
            touch Gift/Box
            wait 0.6
            end
            wait 6
            touch Slot1
            and touch NewButton
            wait view LUNCH_BOX_FOOD_TRANSFER within 15
            """
        );
        // Slot1 holds the lunchbox at index 0, and the finger on NewButton, which came down with
        // it, must not change that choice.
        Assert.Equal(0, RecipeManager.m_GalleryItemIndex);
    }

    [Fact]
    public void A_gift_opens_at_the_third_tap_of_both_hands()
    {
        WholeGame.Start(host, ["--recipe", "Cupcake", "--step", "9"]);
        host.Play("wait view REVEAL_PAYOFF within 20\nwait object Gift/Box within 10\nwait 1");
        var box = SceneObject.FindFirst<TappableGift>()!.GetInChildren<StatePlayer>(true)!;
        // Two fingers at once are to count as one tap. If each counted by itself, four touches
        // would have opened the box before the third round, and the check at its start would fail.
        for (int tap = 0; tap < 3; tap++)
        {
            Assert.NotEqual(StateGraph.HashOf("Open"), box.Current().Hash);
            host.Play("touch Gift/Box -20,0\nand touch Gift/Box 20,0\nwait 0.3");
        }
        Assert.Equal(StateGraph.HashOf("Open"), box.Current().Hash);
    }

    [Fact]
    public void A_dish_that_was_touched_too_early_is_forgotten_by_who_looks_at_a_lunchbox_meanwhile()
    {
        Keep("Lunchbox1");
        WholeGame.Start(host, ["--scene", "SchoolYard"]);
        // The dish is touched first and the lunchbox 0.3 s later. After the photograph is closed,
        // eight seconds in the menu show that the earlier touch does not start the dish after all.
        host.Play(
            """
            wait view SCHOOL_YARD within 10
            wait 1
            touch Skip
            wait view MAIN_MENU within 10
            touch Cupcake
            wait 0.3
            touch Shelf/Slot1
            wait view GALLERY_POLAROID within 5
            wait 0.5
            touch Close
            wait view MAIN_MENU within 5
            wait 8
            expect view MAIN_MENU
            """
        );
    }

    /// <summary>
    /// Leads from the choice of the shape to the sticker step and stops before the last Next, so
    /// that a test can prepare something before the lunchbox is saved. It needs a game started with
    /// the recipe Lunchbox.
    /// </summary>
    const string MakeLunchbox = """
        wait view LUNCH_BOX_SHAPE within 20
        wait 1
        touch ItemContainer2
        wait 1
        touch Next/Button
        wait view LUNCH_BOX_DRAWING within 15
        wait 1
        touch Next/Button
        wait view LUNCH_BOX_BACKGROUND within 15
        wait 1
        touch Next/Button
        wait view LUNCH_BOX_STICKER within 15
        wait 1
        """;

    [Fact]
    public void The_cards_on_a_gift_are_as_many_as_the_dishes_it_takes_and_leave_the_arrow_free()
    {
        // Three dishes are marked as no longer new and the reward index is set before the game
        // starts; the expected first card, CardPizza, depends on this.
        foreach (string dish in (string[])["Cupcake", "Sandwich", "Milkshake"])
            SaveManager.Instance.Save(dish + Recipe.IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX, false);
        SaveManager.Instance.Save(RewardsService.NextRewardIndexSaveKey, 1);
        WholeGame.Start(host, ["--recipe", "Lunchbox"]);
        host.Play(
            "wait view LUNCH_BOX_SHAPE within 20\nwait 1\ntouch ItemContainer1\nwait 1\ntouch ItemContainer5\nwait 0.2\ntouch ItemContainer4\nwait 0.6"
        );
        var cards = SceneObject.Find("GiftHint")!.GetAllInChildren<CorvelSprite>();
        var rewards = CoreServices.Get<IRewardsService>()!;
        Assert.False(rewards.IsItemOwned("Lunchbox5"));
        Assert.Equal("CardPizza", cards[0].CurrentSprite);
        // One reward is claimed for each card. With too few cards Lunchbox5 would still be locked
        // afterwards.
        for (int i = 0; i < cards.Count; i++)
            rewards.TryClaimNextReward(out _);
        Assert.Equal((true, "Lunchbox5"), (rewards.IsItemOwned("Lunchbox5"), rewards.LastUnseenRewards[0]));
        var arrow = SceneObject.Find("Next")!.Child("Button")!.Get<Renderer>()!.Bounds;
        // The lowest edge of each card has to lie above the top of the arrow, so none of them
        // covers it.
        Assert.All(cards, card => Assert.True(card.Get<Renderer>()!.Bounds.Min.Y > arrow.Max.Y));
    }

    [Fact]
    public void After_a_touch_on_a_gift_the_tray_frames_the_crayon_only_if_it_is_in_the_hand()
    {
        WholeGame.Start(host, ["--recipe", "Lunchbox"]);
        host.Play("wait view LUNCH_BOX_SHAPE within 20\nwait 1\ntouch ItemContainer1\nwait 1\ntouch Next/Button");
        host.Play("wait view LUNCH_BOX_DRAWING within 15\nwait 1");
        // Picks up a tool, taps the container of the colour Gray and returns the item that the
        // tray frames then, or null for none.
        string? FramedAfterGift(string tool)
        {
            host.Play($"touch Tools/{tool}\nwait 0.2");
            // The view's handler is called directly, so the result does not depend on whether Gray
            // is in sight in the tray.
            SceneObject
                .FindFirst<LunchBoxDrawingStepView>()!
                .OnItemTouchTap(SceneObject.FindAll<ItemContainer>().Find(c => c.ItemID == "Gray")!);
            return SceneObject.FindFirst<LunchboxTrayController>()!.TrayDataController!.CurrentScrollData!.HighlightedItemId;
        }
        // With the eraser in the hand no colour is in use, so none may be framed; with the crayon
        // it is the colour it draws with and not the one that was tapped.
        Assert.Null(FramedAfterGift("Eraser"));
        Assert.Equal("Red", FramedAfterGift("Crayon"));
    }

    [Fact]
    public void Whoever_has_eaten_hears_that_the_disk_refused_the_lunchbox()
    {
        WholeGame.Start(host, ["--recipe", "Cupcake", "--step", "99"]);
        Directory.CreateDirectory(Path.Combine(folder, "Thumbnail_0.png")); // the last file that would be written
        // Makes sure that the folder in the way really has the save refused before the meal is
        // played.
        Assert.False(Keep("Lunchbox1"));
        host.Play(TouchScript.FromFile(WholeGame.ScriptFile("lunchbox/eat")));
        Assert.Contains("may not write", ((DialogPromptView)FlowManager.Instance.CurrentView!).MessageText!.Value);
        host.Play("touch Confirm\nwait view MAIN_MENU within 5");
    }

    [Fact]
    public void Whoever_makes_a_lunchbox_for_the_shelf_hears_that_the_disk_refuses_it()
    {
        WholeGame.Start(host, ["--recipe", "Lunchbox"]);
        host.Play(MakeLunchbox);
        // Put there only now, just before the touch that saves, so the steps before run
        // undisturbed.
        Directory.CreateDirectory(Path.Combine(folder, "Thumbnail_0.png")); // the last file that would be written
        host.Play("touch Next/Button\nwait view DIALOG_PROMPT within 15\nwait 0.6\ntouch Confirm\nwait view GALLERY within 5\nwait 4");
        // The refusal leaves nothing on the shelf, and the gallery must still be usable: Home has
        // to lead to the menu.
        Assert.Empty(Gallery.GalleryItems);
        host.Play("expect view GALLERY\ntouch Home\nwait view MAIN_MENU within 15");
    }

    [Fact]
    public void Whoever_goes_just_before_the_new_lunchbox_was_long_enough_to_be_seen_goes_once()
    {
        WholeGame.Start(host, ["--recipe", "Lunchbox"]);
        host.Play(MakeLunchbox);
        host.Play("touch Next/Button\nwait view GALLERY within 15\nwait 4.7\nkey Escape");
        int curtains = 0;
        // Counting begins after Escape was played, so a loading screen seen from here on would
        // belong to a second departure.
        FlowManager.Instance.OnLoadingScreenShown += () => curtains++;
        // Two more seconds in the menu give the gallery's own departure, which was close when
        // Escape came, the time to show itself.
        host.Play("wait view MAIN_MENU within 10\nwait 2");
        Assert.Equal(0, curtains);
    }
}
