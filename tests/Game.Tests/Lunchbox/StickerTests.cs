/*
 * Checks the general sticker code on small scenes built by hand: the stage that keeps stickers in
 * order, the manager that handles dragging and the bin, the tray, the tabs and the saved
 * creations. The constructor sets up three sticker templates, a stage with room for three and an
 * observer that writes what the stage reports into one shared list. Tests then call the handlers a
 * touch would call, and compare the order of stickers, the reports and the panels. One test
 * replaces the stage by a plate with an outline, where the edge decides what stays.
 */
using Corvel.Gameplay.Stickers;
using Corvel.TouchInput;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.Game.Tests.Lunchbox;

public sealed class StickerTests : IDisposable
{
    const string Sheet = StickerOnStageManager.DefaultSheetName;

    /// <summary>
    /// Hands back the parameters it was given, so a test can see whether they survive being written
    /// and read.
    /// </summary>
    sealed class Coloured : DroppedItem
    {
        Dictionary<string, string>? parameters;

        public override Dictionary<string, string>? GetParameters() => parameters;

        public override void LoadParameters(Dictionary<string, string>? given) => parameters = given;
    }

    /// <summary>
    /// Writes the three templates the stage will look up by id, each a square of 20 by 20 around
    /// its centre.
    /// </summary>
    readonly Recipes.Kitchen kitchen = new(k =>
    {
        foreach (string name in (string[])["star", "heart", "moon"])
            k.Write(
                $"Stickers/{name}.template.xml",
                $"<object name='{name}'><FlatPolygon Points='-10 -10; 10 -10; 10 10; -10 10'/></object>"
            );
    });
    readonly StickerOnStageManager stage;
    readonly List<object?> told = [];

    public StickerTests()
    {
        // The asset manager must know the folder before a sticker is added, as ids like "star" are
        // looked up there.
        new SceneObject("Assets").Add<ScrollItemAssetManager>().PrefabPath = "Stickers";
        stage = new SceneObject("Stage").Add<StickerOnStageManager>();
        stage.MaxNbSticker = 3;
        var ear = new SceneObject("Ear").Add<Ear>();
        // The observer gets the test's own list before it is registered, so the first report
        // already lands in told.
        ear.Heard = told;
        stage.RegisterObserver(ear);
    }

    public void Dispose() => kitchen.Dispose();

    sealed class Ear : Corvel.Patterns.Observer.Observer
    {
        public List<object?> Heard = [];

        public override void OnNotify(Corvel.Patterns.Observer.ISubject subject, object? argument) => Heard.Add(argument);
    }

    /// <summary>
    /// Adds a sticker with a fixed turn and size. The depth of 9 is given on purpose: the stage
    /// sets depth by order and must not keep it. A refused sticker would fail here on the null.
    /// </summary>
    SceneObject Add(string id, float x = 0, Dictionary<string, string>? parameters = null, string sheet = Sheet) =>
        stage.AddSticker(id, new Vector3(x, 5, 9), new Vector3(0, 0, 30), new Vector3(1.2f, 1.2f, 1), parameters, false, sheet)!.Owner;

    /// <summary>
    /// Ids from front to back; a sticker's index in this list is also its local Z.
    /// </summary>
    string[] Order => [.. stage.StickersOnStage.Select(s => s.Get<DroppedItem>()!.ItemId!)];

    [Fact]
    public void The_last_touched_lies_in_front_and_a_full_sheet_refuses_or_drops_its_oldest()
    {
        // The ending "_Icon" is dropped: both the order and the report name this sticker "star".
        var star = Add("star_Icon");
        Add("heart");
        Add("moon");
        Assert.Equal(["moon", "heart", "star"], Order);
        star.Get<TransformableController>()!.NotifyObservers(TransformableTouchStates.TouchStart);
        Assert.Equal(["star", "moon", "heart"], Order);
        Assert.Equal([0, 1, 2], stage.StickersOnStage.Select(s => s.Transform.LocalPosition.Z));
        // Asking on a full sheet is itself reported as StickerLimitHit, which is why that comes
        // last in the list below.
        Assert.False(stage.CanAddStickers(Sheet));
        Assert.Equal(["star", "heart", "moon", StickerOnStageEvents.StickerLimitHit], told);
        stage.ReplaceOldestWhenFull = true;
        Assert.True(stage.CanAddStickers(Sheet));
        // Touching the star brought it forward, so heart lies at the back and is the one to go.
        // From star, moon, heart the new moon makes moon, star, moon.
        Add("moon");
        Assert.Equal(["moon", "star", "moon"], Order);
        Assert.Null(stage.AddSticker("there is none", default, default, Vector3.One, null, false, "other"));
        stage.RemoveAllStickers();
        Assert.Empty(stage.StickersOnStage);
    }

    [Fact]
    public void A_stage_reads_back_what_it_wrote()
    {
        // The prefab is switched off while it is put together, so its components don't start
        // working on the stage.
        var container = new SceneObject("Container") { Active = false };
        container.Add<Sticker>();
        container.Add<Coloured>();
        stage.StickerOnStageContainerPrefab = container;
        foreach (
            var (id, x, sheet) in ((string, float, string)[])[("star", 12.5f, Sheet), ("heart", -3.25f, "sky"), ("moon", 1e-5f, Sheet)]
        )
            Add(id, x, new() { ["colour"] = $"\"red\" & <{id}>" }, sheet);
        string text = stage.CreationToXML();
        // The star has z 1 because the moon came later onto the same sheet and took 0; the heart
        // is on another sheet and doesn't count.
        Assert.Contains(
            "id=\"star\" x=\"12.5\" y=\"5\" z=\"1\" xR=\"0\" yR=\"0\" zR=\"30\" xS=\"1.2\" yS=\"1.2\" zS=\"1\" sheetName=\"DefaultSheet\"",
            text
        );
        stage.RemoveAllStickers();
        stage.XMLToCreation(text);
        Assert.Equal(text, stage.CreationToXML());
        stage.RemoveAllStickers();
        // Without a sheet name the heart falls back to the default sheet, which then holds all
        // three.
        stage.XMLToCreation(text.Replace(" sheetName=\"sky\"", ""));
        Assert.Equal(3, stage.StickerSheets[Sheet].Stickers.Count);
        Assert.Throws<FormatException>(() => stage.XMLToCreation("<any><Sticker id='star' x='1'/></any>"));
    }

    [Fact]
    public void The_bin_opens_under_a_sticker_and_takes_nothing_else()
    {
        var game = new SceneObject("Game").Add<StickerGameManager>();
        var bin = new SceneObject("Bin").Add<BoxShape>();
        bin.Size = new Vector3(100, 100, 10);
        bin.Transform.Position = new Vector3(-400, 0, 50);
        game.DeletionAreaColliders.Add(bin);
        var panel = new SceneObject("Panel").Add<UIPanel>();
        game.UIPanels.Add(panel);
        int ended = 0;
        // Adds 1 if the star is already gone when the event is raised, and 100 if it is still
        // there, so the total shows both the number of calls and their order.
        game.StickerDragEnded += _ => ended += stage.StickersOnStage.Count == 1 ? 1 : 100;
        var (star, heart) = (Add("star"), Add("heart"));
        kitchen.Host.Frame();
        stage.OnStickerTouchBegin(star, Sheet);
        Assert.True(panel.IsHidden);
        // The bin reaches from -450 to -350 across and from -50 to 50 up, so the point is over it.
        // Its depth of -500 is far off the bin's 50 and must not matter.
        Assert.True(game.IsInDeletionArea(new Vector3(-440, 40, -500)));
        stage.OnStickerTouchEnded(star, new Vector3(-400, 0));
        stage.RemoveSticker(star); // its own touch may have thrown it out already
        Assert.False(panel.IsHidden);
        Assert.Equal((1, 1), (ended, told.Count(t => t is StickerOnStageEvents.StickerRemoved)));
        // Something that isn't a sticker is let go over the bin, and the heart has to remain.
        game.EndStickerDrag(new SceneObject("from the tray"), new Vector3(-400, 0));
        kitchen.Host.Frame();
        Assert.Equal([heart], stage.StickersOnStage.Select(s => s.Owner));
    }

    [Fact]
    public void The_panels_come_back_when_all_stickers_go_also_the_one_in_the_hand()
    {
        var game = new SceneObject("Game").Add<StickerGameManager>();
        var panel = new SceneObject("Panel").Add<UIPanel>();
        game.UIPanels.Add(panel);
        var star = Add("star");
        // Gives the star a body the touch can hit; the camera must also be registered for the
        // finger to find it.
        star.Add<BoxShape>().Size = new Vector3(50, 50, 1);
        TouchManager.Instance.AddCamera(kitchen.Camera);
        kitchen.Host.Frames(2);
        Inputs.ReportDown(1, (Vector2)kitchen.Camera.WorldToScreen(star.Transform.Position));
        kitchen.Host.Frames(2);
        Assert.True(panel.IsHidden);
        // The finger is still down here. No touch end is awaited, so removing the stickers must
        // itself end the drag and show the panel.
        stage.RemoveAllStickers();
        Assert.False(panel.IsHidden);
    }

    /// <summary>
    /// Opens the protected touch handlers to the test and counts how often the tray is told that
    /// the stage is full.
    /// </summary>
    sealed class Tray : DraggableItemManager
    {
        public int Refused;

        protected override void OnSceneFull() => Refused++;

        public void Tap(ItemContainer item) => OnItemTouchTap(item);

        public void Drag(ItemContainer item) => OnItemTouchDrag(item);

        public void Drop(ItemContainer item) => OnItemTouchDrop(item);
    }

    [Fact]
    public void What_leaves_the_tray_becomes_a_sticker_while_there_is_room()
    {
        stage.MaxNbSticker = 2;
        var game = new SceneObject("Game").Add<StickerGameManager>();
        int begun = 0;
        game.StickerDragStarted += () => begun++;
        var tray = new SceneObject("Tray").Add<Tray>();
        var item = new SceneObject("Item").Add<ItemContainer>();
        item.ItemID = "moon";
        item.Transform.Position = new Vector3(70, 20, -3);
        // The tap makes the first sticker, and the drag with its drop the second. Drag is reported
        // twice, as a moving finger does, but may start just one drag. The next tap finds both
        // places taken and is refused.
        tray.Tap(item);
        tray.Drag(item);
        tray.Drag(item);
        tray.Drop(item);
        Assert.Equal((1, 0, false), (begun, tray.Refused, tray.IsItemDragged));
        Assert.Equal(new Vector3(70, 20), stage.StickersOnStage[0].Transform.Position);
        tray.Tap(item);
        Assert.Equal((1, 2), (tray.Refused, stage.StickersOnStage.Count));
    }

    [Fact]
    public void A_tab_comes_forward_and_touched_again_shuts_its_panel()
    {
        // The tabs are listed while the holder is off, so the controller finds them when it is
        // switched on.
        var holder = new SceneObject("Tabs") { Active = false };
        var tabs = holder.Add<StickerTabController>();
        StickerTab[] both = [new SceneObject("A").Add<StickerTab>(), new SceneObject("B").Add<StickerTab>()];
        tabs.SubjectsList.AddRange(both);
        holder.Active = true;
        kitchen.Host.Frame();
        foreach (
            var (touched, depths, hidden) in ((int, (float, float), bool)[])
                [(0, (0, 1), true), (0, (0, 1), false), (0, (0, 1), true), (1, (1, 0), false)]
        )
        {
            tabs.OnNotify(both[touched], ButtonComponentState.ButtonFire);
            Assert.Equal((depths, hidden), ((both[0].Transform.LocalPosition.Z, both[1].Transform.LocalPosition.Z), tabs.IsHidden));
        }
    }

    sealed class Plate : Corvel.QZB.StickerOnColliderManager
    {
        public FlatPolygon Outline = null!;

        public override void RetrieveStickerCollider() => m_Collider = Outline;
    }

    [Fact]
    public void Over_the_edge_a_sticker_pales_and_let_go_there_it_is_gone()
    {
        // Removes the stage made in the constructor, so the plate is the sticker manager in use.
        EngineObject.DestroyNow(stage);
        var plate = new SceneObject("Plate").Add<Plate>();
        plate.Outline = new SceneObject("Outline").Add<FlatPolygon>();
        plate.Outline.SetPath(0, [new(-50, -50), new(50, -50), new(50, 50), new(-50, 50)]);
        var item = new SceneObject("Item").Add<ItemContainer>();
        item.ItemID = "moon";
        item.Transform.Position = new Vector3(70, 0);
        Assert.Null(plate.AddStickerDragged(item, Sheet));
        item.Transform.Position = new Vector3(20, 0);
        var moon = plate.AddStickerDragged(item, Sheet)!.Owner;
        var painter = moon.Add<MeshPainter>();
        painter.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Unlit Transparent")!);
        // The edge is at 50: at 60 and 80 the sticker is half clear, and at 40, back inside, it
        // must be solid again. The last place is outside, ready for letting go.
        foreach (var (x, alpha) in ((float, float)[])[(30, 1), (60, 0.5f), (40, 1), (80, 0.5f)])
        {
            moon.Transform.Position = new Vector3(x, 0);
            plate.OnStickerTouchMove(moon, default);
            Assert.Equal(alpha, painter.OwnMaterial!.Color.A);
        }
        // The place passed is the origin, inside the outline, yet the sticker goes: what counts is
        // where it stands, at 80.
        plate.OnStickerTouchEnded(moon, default);
        Assert.Empty(plate.StickersOnStage);
    }

    [Fact]
    public void Twelve_creations_are_kept_and_the_oldest_makes_room()
    {
        for (int i = 0; i < 13; i++)
        {
            StickerGameCreationData.CreationAsXML = "<Stickers n='" + i + "'/>";
            StickerGameCreationData.BackgroundTexture = i == 12 ? null : new Texture(4, 4);
            // Twelve saves find a free slot; the thirteenth gets false and is stored by the call
            // below, which may push out creation 0.
            Assert.Equal(i < 12, StickerGameCreationData.SaveDataInFirstEmptyCreationSlot(false));
        }
        Assert.True(StickerGameCreationData.SaveDataInFirstEmptyCreationSlot(true));
        // Slots 0 to 11 now hold creations 1 to 12. Deleting slot 3 removes creation 4 and moves
        // the later ones down, so the last is in slot 10 and slot 11 is free.
        CreationPersistencyManager.DeleteCreationToDisk(3);
        Assert.Equal((10, 11), (CreationPersistencyManager.GetLastCreationSlot(), CreationPersistencyManager.GetFirstEmptyCreationSlot()));
        Assert.Equal(
            [1, 2, 3, 5, 6],
            Enumerable.Range(0, 5).Select(slot => int.Parse(CreationPersistencyManager.GetCreationXML(slot).Split('\'')[1]))
        );
        Assert.True(StickerGameCreationData.LoadDataFromLastCreationSlot());
        Assert.Equal(("<Stickers n='12'/>", null), (StickerGameCreationData.CreationAsXML, StickerGameCreationData.BackgroundTexture));
    }

    [Fact]
    public void What_was_saved_comes_back_behind_its_buttons()
    {
        new SceneObject("Game").Add<StickerGameManager>().CreationCamera = kitchen.Camera;
        var screen = new SceneObject("Screen").Add<StickerGameModuleExample>();
        var button = new SceneObject("Button").Add<UIButton>();
        kitchen.Host.Frame();
        // One button plays all the parts by changing its id before it is reported as fired.
        void Press(StickerExampleButtonId id)
        {
            button.UIButtonID = (int)id;
            screen.OnNotify(button, ButtonComponentState.ButtonFire);
        }
        Add("star");
        Add("moon");
        Press(StickerExampleButtonId.SaveStickers);
        // Comes after the save, so it must be missing from what is loaded; the other two return in
        // their old order.
        Add("heart");
        Press(StickerExampleButtonId.DeleteStickers);
        Assert.Empty(stage.StickersOnStage);
        Press(StickerExampleButtonId.LoadStickers);
        Assert.Equal(["moon", "star"], Order);
    }
}
