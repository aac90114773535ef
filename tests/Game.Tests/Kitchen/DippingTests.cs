/*
 * Covers tools moved by a finger: spoons that are dipped and used up, the rolling pin and the
 * fruit cutter. The tests call touch methods directly or pass touch events whose world positions
 * the kitchen camera has turned into screen positions, then let time run and compare states, heard
 * notices or heights. Rolls are collected from RollingPinRollEvent. The pin's limits of -150 and
 * 150 decide most of the expected values for it.
 */
using Corvel.QZB;
using Corvel.QZB.GameEvents;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Kitchen;

/// <summary>Spoons that are dipped and used up, dough that is rolled flat.</summary>
public sealed class DippingTests : IDisposable
{
    readonly Recipes.Kitchen _kitchen = new(k =>
        k.Write(
            "Prefabs/Pin.template.xml",
            """
            <object name='Pin'>
              <RollingPin _touchReceiver='#Wood' _hint='#Way'/>
              <object name='Wood'><BakingTouchableObject/></object>
              <object name='Way'><DirectionalArrowHint _pivot='#'/></object>
            </object>
            """
        )
    );

    public void Dispose() => _kitchen.Dispose();

    /// <summary>
    /// A bare content for the tool that remembers whether it is shown. Dip shows it, InitContent
    /// and Hide hide it, and the ratio changes nothing.
    /// </summary>
    sealed class Load : Component, IDipAndRevealToolContent
    {
        public bool IsShown { get; private set; }

        public void InitContent() => Hide();

        public void UpdateContent(float ratio) { }

        public void Dip(Bowl bowl) => IsShown = true;

        public void Hide() => IsShown = false;
    }

    [Fact]
    public void One_dip_covers_half_of_the_dish()
    {
        var made = new SceneObject("Spoon");
        made.Add<Load>();
        var tool = made.Add<DipAndRevealTool>();
        made.Add<RevealToolDippingController>();
        var bowl = _kitchen.Thing<Bowl>("Bowl");
        var listener = _kitchen.Thing<Ears>();
        _kitchen.Host.Seconds(0.1f);
        tool.Init(bowl);
        tool.RegisterObserver(listener);
        Assert.False(tool.IsDipped);
        tool.RevealDippingLayer(Color.White);
        tool.DepleteSpread(0.3f);
        Assert.True(tool.IsDipped);
        // Covering 0.3 of the dish costs 0.6 of the spread, since one dip is enough for half: 1 -
        // 0.3 * 2 = 0.4.
        Assert.Equal(0.4f, tool.SpreadLevel, 3);
        Assert.DoesNotContain(DipAndRevealTool.ToolSpreadDepleted, listener.Heard);
        // Now 0.3 + 0.2 = 0.5 is covered and the spoon is empty. The notice may come at this point
        // but not before, hence the opposite check above.
        tool.DepleteSpread(0.2f);
        Assert.False(tool.IsDipped);
        Assert.Contains(DipAndRevealTool.ToolSpreadDepleted, listener.Heard);
    }

    [Fact]
    public void A_spoon_that_the_recipe_keeps_can_be_dipped_in_the_next_step_too()
    {
        var tool = _kitchen.Thing<DipAndRevealTool>("Spoon");
        tool.DippingEnabled = false; // enough is covered
        // Init has to switch dipping on again, even without a bowl, or a spoon kept from the last
        // step would stay useless.
        tool.Init(null);
        Assert.True(tool.DippingEnabled);
    }

    [Theory]
    [InlineData(150, true)]
    [InlineData(250, false)]
    public void A_thing_let_go_near_the_bowl_dips_in(float distance, bool dips)
    {
        var place = new SceneObject("Above").Transform;
        var bowl = _kitchen.Thing<Bowl>("Bowl", b => b.m_AddIngredientAnchor = place);
        var controller = _kitchen.Thing<RevealToolDippingController>("Spoon");
        // Starts far outside the reach of the bowl, so the distance at which it is let go decides
        // the outcome. The limit lies somewhere between 150 and 250 from the anchor.
        controller.Transform.Position = new Vector3(600, 0);
        var listener = _kitchen.Thing<Ears>();
        controller.RegisterObserver(listener);
        controller.Init(bowl);
        controller.DippingEnabled = true;
        controller.HandleTouchEvent(FingerPhase.Began);
        controller.Transform.Position = new Vector3(distance, 0);
        controller.HandleTouchEvent(FingerPhase.Ended);
        // Checked right after letting go, while the spoon is still on its way. Both ways end in
        // IDLE later, so this state and DIP_COMPLETED are what tell them apart.
        Assert.Equal(
            dips ? DippingController.eDippingState.MOVE_TO_CONTAINER_ANCHOR : DippingController.eDippingState.MOVE_TO_DROP_ANCHOR,
            controller.CurrentState
        );
        _kitchen.Host.Seconds(3);
        Assert.Equal(dips, listener.Heard.Contains(DippingController.eDippingEvent.DIP_COMPLETED));
        Assert.Equal(DippingController.eDippingState.IDLE, controller.CurrentState); // and may be taken again
        Assert.Contains(DippingController.eDippingEvent.BACK_TO_IDLE, listener.Heard);
    }

    [Fact]
    public void A_second_finger_does_not_send_the_spoon_into_the_bowl()
    {
        var controller = _kitchen.Thing<RevealToolDippingController>("Spoon");
        controller.Transform.Position = new Vector3(600, 0);
        controller.Init(_kitchen.Thing<Bowl>("Bowl", b => b.m_AddIngredientAnchor = new SceneObject("Above").Transform));
        controller.HandleTouchEvent(FingerPhase.Began);
        // Another Began during a drag must leave the state at DRAGGED, and the release then leads
        // to IDLE without a trip to the bowl.
        controller.HandleTouchEvent(FingerPhase.Began);
        Assert.Equal(DippingController.eDippingState.DRAGGED, controller.CurrentState);
        controller.HandleTouchEvent(FingerPhase.Ended);
        Assert.Equal(DippingController.eDippingState.IDLE, controller.CurrentState);
    }

    [Fact]
    public void The_pin_rolls_one_way_at_a_time()
    {
        var rolls = new List<(float, RollingPinRollEvent.eState, RollingPinRollEvent.eDirection)>();
        GameEventDispatcher.AddEventHandler<RollingPinRollEvent>(e => rolls.Add((e.YPosition, e.State, e.Direction)));
        var pin = _kitchen.Thing<RollingPin>("Pin"); // between -150 and 150
        // Traced through: -10 gives no event, 100 and 110 roll up, 95 and 50 go against the stroke
        // and are dropped, and 400 is held at 150 and ends it. Then -140 rolls down, and neither
        // letting go nor -100 adds a fifth entry.
        pin.OnTouchMoved(-10);
        Assert.Empty(rolls);
        pin.OnTouchMoved(100);
        pin.OnTouchMoved(95); // the hand shakes
        pin.OnTouchMoved(110);
        pin.OnTouchMoved(50);
        pin.OnTouchMoved(400);
        pin.OnTouchMoved(-140);
        pin.OnTouchEnd(); // nearly there
        pin.OnTouchMoved(-100);
        Assert.Equal(
            [
                (100, RollingPinRollEvent.eState.Rolling, RollingPinRollEvent.eDirection.Up),
                (110, RollingPinRollEvent.eState.Rolling, RollingPinRollEvent.eDirection.Up),
                (150, RollingPinRollEvent.eState.ReachedLimit, RollingPinRollEvent.eDirection.Up),
                (-140, RollingPinRollEvent.eState.Rolling, RollingPinRollEvent.eDirection.Down),
            ],
            rolls
        );
    }

    [Fact]
    public void The_arrow_turns_round_where_the_pin_does()
    {
        var pin = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Pin")!).Get<RollingPin>()!; // between -150 and 150
        var way = pin.Owner.Child("Way")!.Transform;
        float PointsAt(float height)
        {
            pin.OnTouchMoved(height);
            pin.OnTouchEnd();
            return way.LocalScale.Y;
        }
        // The heights are played one after another on the same pin, so the results depend on their
        // order. The arrow flips when 400 passes the upper limit, stays so through 0 and -100, and
        // flips back at -400.
        Assert.Equal([1, 1, -1, -1, -1, 1, 1], new[] { 10, 100, 400, 0, -100, -400, 0 }.Select(y => PointsAt(y)));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_short_stroke_of_the_pin_ends_by_itself(bool isLetGo)
    {
        (_kitchen.Camera.OrthographicSize, _kitchen.Camera.Transform.Position) = (384, new Vector3(0, 0, -500));
        var pin = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Pin")!); // between -150 and 150
        var wood = pin.Child("Wood")!.Get<BakingTouchableObject>()!;
        _kitchen.Host.Frame();
        // Turns a world height into the screen position that touch events carry. It needs the
        // camera set up above.
        TouchEvent Finger(float y) => new() { Position = _kitchen.Camera.WorldToScreen(new Vector3(0, y)) };
        wood.OnTouchBegan(Finger(0));
        wood.OnTouchMoved(Finger(60));
        // Letting go at 60 and pulling back to 30 must come to the same: the pin stays at 60 and
        // finishes the stroke upwards by itself.
        if (isLetGo)
            wood.OnTouchEnded(Finger(60));
        else
            wood.OnTouchMoved(Finger(30));
        // The pause comes before any time has passed, so the pin must still be at 60 after 0.4
        // seconds. The same time after resuming brings it to the limit of 150.
        PauseManager.Instance.Pause();
        _kitchen.Host.Seconds(0.4f);
        Assert.Equal(60, wood.Transform.Position.Y, 1f);
        PauseManager.Instance.Resume();
        _kitchen.Host.Seconds(0.4f);
        Assert.Equal(150, wood.Transform.Position.Y);
    }

    /// <summary>
    /// The height follows the finger but is held between the fruit at 100 and the rest at 300: 500
    /// gives 300 and -200 gives 100. The finger's sideways position of -300 is ignored, so the
    /// cutter stays at 40.
    /// </summary>
    [Theory, InlineData(500, 300), InlineData(200, 200), InlineData(-200, 100)]
    public void A_cutter_slides_up_and_down_between_its_rest_and_the_fruit(float finger, float height)
    {
        (_kitchen.Camera.OrthographicSize, _kitchen.Camera.Transform.Position) = (384, new Vector3(0, 0, -500));
        var cutter = new SceneObject("Cutter") { Transform = { Position = new Vector3(40, 300) } }.Add<FruitCutterDraggableItem>();
        cutter.m_TargetZones = [new SceneObject("Fruit") { Transform = { Position = new Vector3(40, 100) } }.Add<FlatBox>()];
        _kitchen.Host.Frame();
        cutter.OnTouchBegan(new TouchEvent { Phase = FingerPhase.Began });
        cutter.OnTouchMoved(
            new TouchEvent { Phase = FingerPhase.Moved, Position = _kitchen.Camera.WorldToScreen(new Vector3(-300, finger)) }
        );
        _kitchen.Host.Seconds(0.2f); // it comes to the finger, which touched beside it
        Assert.Equal((40, height), (cutter.Transform.Position.X, MathF.Round(cutter.Transform.Position.Y)));
    }
}
