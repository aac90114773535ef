using Corvel.QZB;
using static Corvel.QZB.StepItemPositionner;

namespace Corvel.Game.Tests.Recipes;

public sealed class PositionerTests : IDisposable
{
    sealed class SlowItem : RecipeItem
    {
        public bool IsReady;

        public override bool IsReadyToExit() => IsReady;
    }

    sealed class EagerItem : RecipeItem
    {
        bool isBusy;

        public override void OnItemDisplayed()
        {
            base.OnItemDisplayed();
            isBusy = true;
        }

        public override bool IsReadyToExit() => !isBusy;
    }

    sealed class Watcher(List<object?> told) : IObserver
    {
        public void OnNotify(ISubject subject, object? argument) => told.Add(argument);
    }

    readonly Kitchen kitchen = new();
    readonly List<object?> told = [];
    readonly StepItemPositionner positioner;

    public PositionerTests()
    {
        positioner = kitchen.Thing<StepItemPositionner>();
        positioner.RegisterObserver(new Watcher(told));
    }

    public void Dispose() => kitchen.Dispose();

    T Item<T>(float x, bool fromLeft = true, bool moves = true)
        where T : RecipeItem
    {
        var item = kitchen.Thing<T>("Item");
        item.SetupRecipeItem(new Vector3(x, 5, 1), new Vector3(2, 2, 1), fromLeft, true, true, moves);
        item.Owner.Active = false;
        positioner.RegisterItem(item);
        positioner.RegisterItem(item);
        return item;
    }

    float Edge => kitchen.Camera.OrthographicSize * kitchen.Camera.Aspect;

    [Fact]
    public void Things_come_from_their_side_and_leave_together()
    {
        SlowItem left = Item<SlowItem>(-100);
        SlowItem right = Item<SlowItem>(200, false);
        var placed = Item<RecipeItem>(0, moves: false);
        positioner.DisplayItems();
        Assert.Equal([eEvents.ItemDisplayStarted], told);
        Assert.Equal(
            (-Edge - ItemHiddenBuffer, Edge + ItemHiddenBuffer, 0),
            (left.Transform.Position.X, right.Transform.Position.X, placed.Transform.Position.X)
        );
        kitchen.Host.Seconds(2);
        Assert.Equal([eEvents.ItemDisplayStarted, eEvents.ItemsDisplayed], told);
        Assert.Equal(
            (new Vector3(-100, 5, 1), new Vector3(2, 2, 1), RecipeItem.eItemState.DISPLAYED),
            (left.Transform.Position, left.Transform.LocalScale, left.ItemState)
        );

        told.Clear();
        positioner.OnStepChange(true);
        left.IsReady = true;
        kitchen.Host.Seconds(1);
        Assert.Equal((-100, 200), (left.Transform.Position.X, right.Transform.Position.X));
        right.IsReady = true;
        kitchen.Host.Seconds(2);
        Assert.Equal([eEvents.ItemsHidden], told);
        Assert.Equal(
            (-Edge - ItemDefaultOffset, Edge + ItemDefaultOffset, 0),
            (left.Transform.Position.X, right.Transform.Position.X, placed.Transform.Position.X)
        );
    }

    [Fact]
    public void A_wider_window_does_not_show_again_what_has_left()
    {
        Window.Aspect = 4 / 3f;
        var item = Item<RecipeItem>(200, false);
        positioner.DisplayItems();
        kitchen.Host.Seconds(2);
        positioner.HideSingleItem(item);
        kitchen.Host.Seconds(2);
        Window.Aspect = 16 / 9f;
        Assert.Equal(Edge + ItemDefaultOffset, item.Transform.Position.X);
    }

    [Fact]
    public void What_still_comes_in_when_the_child_leaves_does_not_begin_to_play()
    {
        var slow = Item<SlowItem>(0);
        positioner.DisplayItems();
        kitchen.Host.Seconds(2);
        told.Clear();
        positioner.DisplaySingleItem(Item<EagerItem>(0));
        kitchen.Host.Seconds(0.2f);
        positioner.OnStepChange(false);
        kitchen.Host.Seconds(2);
        Assert.Empty(told);
        slow.IsReady = true;
        kitchen.Host.Seconds(2);
        Assert.Equal([eEvents.ItemsHidden], told);
    }

    [Fact]
    public void What_hangs_in_the_air_lies_down_before_the_child_is_back()
    {
        var jug = Item<IngredientObject>(100);
        var jar = Item<IngredientObject>(200);
        jug.m_ShouldHideOnPreviousStep = jar.m_ShouldHideOnPreviousStep = false;
        positioner.DisplayItems();
        kitchen.Host.Seconds(2);
        told.Clear();
        jug.Carrying.Take(0);
        jug.Transform.Position += new Vector3(-200, 150);
        var onMachine = jar.Transform.Position += new Vector3(0, 150); // its step takes it off there
        positioner.OnStepChange(false);
        Assert.Empty(told);
        kitchen.Host.Seconds(2);
        Assert.Equal([eEvents.ItemsHidden], told);
        Assert.Equal((jug.m_DisplayPosition, onMachine), (jug.Transform.Position, jar.Transform.Position));
    }

    [Fact]
    public void What_never_gets_ready_to_leave_is_not_waited_for()
    {
        Item<SlowItem>(0);
        positioner.DisplayItems();
        kitchen.Host.Seconds(2);
        positioner.OnStepChange(true);
        kitchen.Host.Seconds(12);
        Assert.Equal(eEvents.ItemsHidden, told[^1]);
    }

    [Fact]
    public void Nothing_to_move_is_told_at_once()
    {
        positioner.DisplayItems();
        positioner.OnStepChange(true);
        kitchen.Host.Frames(3);
        Assert.Equal([eEvents.ItemsDisplayed, eEvents.ItemsHidden], told);
    }

    /// <summary>The child goes back while the things still come in; one of them is thrown away on its way.</summary>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.8f)]
    public void A_step_that_is_left_early_ends_once(float after)
    {
        Item<RecipeItem>(-100);
        var doomed = Item<RecipeItem>(300);
        positioner.DisplayItems();
        kitchen.Host.Seconds(after);
        positioner.OnStepChange(false);
        kitchen.Host.Frames(2);
        Assert.Equal(StepItemPositionner.State.Hidding, positioner.CurrentState);
        EngineObject.DestroyNow(doomed.Owner);
        kitchen.Host.Seconds(4);
        Assert.Equal(StepItemPositionner.State.Idle, positioner.CurrentState);
        Assert.Single(told, eEvents.ItemsHidden);
    }

    [Fact]
    public void A_pause_stops_all_of_them()
    {
        RecipeItem a = Item<RecipeItem>(-100);
        RecipeItem b = Item<RecipeItem>(100);
        positioner.DisplayItems();
        kitchen.Host.Seconds(0.2f);
        PauseManager.Instance.Pause();
        var before = (a.Transform.Position, b.Transform.Position);
        kitchen.Host.Seconds(2);
        Assert.Equal(before, (a.Transform.Position, b.Transform.Position));
        PauseManager.Instance.Resume();
        kitchen.Host.Seconds(2);
        Assert.Equal((-100, 100), (a.Transform.Position.X, b.Transform.Position.X));
    }

    [Fact]
    public void Who_shows_them_twice_hears_once_that_they_are_there()
    {
        Item<RecipeItem>(100);
        positioner.DisplayItems();
        kitchen.Host.Seconds(0.2f);
        positioner.DisplayItems();
        kitchen.Host.Seconds(2);
        Assert.Single(told, eEvents.ItemsDisplayed);
    }

    [Fact]
    public void One_thing_moves_alone_only_between_steps()
    {
        var item = Item<RecipeItem>(0);
        int done = 0;
        positioner.DisplaySingleItem(item, () => done++);
        kitchen.Host.Seconds(2);
        positioner.HideSingleItem(item, () => done++);
        kitchen.Host.Seconds(2);
        Assert.Equal((2, RecipeItem.eItemState.HIDDEN), (done, item.ItemState));
        positioner.DisplayItems();
        positioner.HideSingleItem(item, () => done++);
        kitchen.Host.Seconds(3);
        Assert.Equal((2, RecipeItem.eItemState.DISPLAYED), (done, item.ItemState));
        positioner.UnregisterItem(item);
        positioner.DisplayItems();
        Assert.Equal(eEvents.ItemsDisplayed, told[^1]);
    }
}
