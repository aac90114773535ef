/*
 * Tests the cutting tools, the slicing sequence, the sandwich's states and a part that snaps to an
 * anchor. HandKnife and HandPart take the place of the finger by calling protected touch methods,
 * so no touch events are needed. A knife glides to its target over time: a test pushes, lets
 * frames pass and then reads where it has come to or which events were heard.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

/// <summary>Knives follow their line, sections follow each other, and a sandwich keeps its order.</summary>
public sealed class SlicingTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new();

    public void Dispose() => kitchen.Dispose();

    sealed class Finger : BakingTouchableObject;

    T Knife<T>(Action<T>? set = null)
        where T : CuttingTool, new()
    {
        var knife = new SceneObject("Knife").Add<T>();
        set?.Invoke(knife);
        return knife;
    }

    static Transform Place(float x, float y)
    {
        var o = new SceneObject("Tip");
        o.Transform.Position = new Vector3(x, y);
        return o.Transform;
    }

    sealed class HandKnife : RegularKnife
    {
        /// <summary>
        /// Starts from a touch at the origin and from the knife's present target, so x is the whole
        /// way of the push and not a place on the board.
        /// </summary>
        public void Push(float x)
        {
            m_StartTouch = default;
            m_ProjectedTargetPosition = m_TargetPosition;
            SetTargetRatio(new Vector3(x, 0));
        }

        public void LetGo() => OnToolTouchEnded();
    }

    /// <summary>
    /// The cut is 100 long. Let go at 79 the knife stays, at 81 it runs on to the end, so the limit
    /// lies between the two.
    /// </summary>
    [Theory]
    [InlineData(79, 79)]
    [InlineData(81, 100)]
    public void A_cut_that_is_nearly_done_finishes_itself(float pushed, float ends)
    {
        var knife = Knife<HandKnife>();
        kitchen.Host.Frames(2);
        knife.StartSlicing(Place(100, 0));
        knife.Push(pushed);
        kitchen.Host.Frames(60);
        // Still held, the knife stops where it was pushed, even at 81; finishing by itself depends
        // on letting go.
        Assert.Equal(pushed, knife.Transform.Position.X, 0.01f);
        knife.LetGo();
        kitchen.Host.Frames(60);
        Assert.Equal(ends, knife.Transform.Position.X, 0.01f);
    }

    [Fact]
    public void The_knife_goes_from_cut_to_cut()
    {
        var sequence = new SceneObject("Cuts").Add<SlicingSequence>();
        for (int i = 0; i < 2; i++)
        {
            var section = new SceneObject("Section", sequence.Owner).Add<SliceSection>();
            (section.m_StartTip, section.m_EndTip, section.m_IsHorizontal) = (Place(0, i * 50), Place(100, i * 50), true);
            sequence.m_SliceSections.Add(section);
        }
        kitchen.Host.Expect("Hint arrow prefab");
        var heard = new SceneObject("Ears").Add<Ears>();
        sequence.RegisterObserver(heard);
        var knife = Knife<HandKnife>();
        kitchen.Host.Frames(2);
        sequence.SetTool(knife);
        for (int i = 0; i < 2; i++)
        {
            kitchen.Host.Frames(30);
            // Far beyond the cut's length of 100, so the section is finished without letting go.
            knife.Push(1000);
            kitchen.Host.Frames(60);
        }
        // The last section reports the end of the sequence in place of its own SECTION_FINISHED.
        Assert.Equal(
            [
                SlicingSequence.eSlicingEvent.SECTION_STARTED,
                SlicingSequence.eSlicingEvent.SECTION_FINISHED,
                SlicingSequence.eSlicingEvent.SECTION_STARTED,
                SlicingSequence.eSlicingEvent.SEQUENCE_FINISHED,
            ],
            heard.Heard.Cast<SlicingSequence.eSlicingEvent>()
        );
        Assert.True(sequence.IsSequenceDone);
    }

    [Fact]
    public void An_exchanged_knife_lies_as_the_other_one_did()
    {
        var board = new SceneObject("Board");
        var (old, next) = (Knife<FineKnife>(), Knife<RegularKnife>());
        old.TakePlaceOf(null, board);
        old.Transform.PlaceLocally(new Vector3(30, 20), Quaternion.Euler(0, 0, 180));
        next.TakePlaceOf(old, board);
        Assert.Equal(new Vector3(30, 20), next.Transform.LocalPosition);
        // Place and turn are both taken over, relative to the shared board.
        Assert.Equal(180, next.Transform.LocalAngle, 0.01f);
    }

    [Fact]
    public void A_sandwich_grows_in_its_order()
    {
        var dish = new SceneObject("Sandwich");
        var sandwich = dish.Add<Sandwich>();
        kitchen.Host.Expect("Invalid state index (5).");
        List<Sandwich.eState> states = [sandwich.CurrentState];
        for (int i = 0; i < 5; i++)
        {
            // The argument stays 0 throughout: the sandwich steps on from its own state, and the
            // fifth call leaves it at SLICING.
            sandwich.UpdateState(0);
            states.Add(sandwich.CurrentState);
        }
        sandwich.UpdateState(5);
        Assert.Equal(
            [
                Sandwich.eState.EMPTY_PLATE,
                Sandwich.eState.BREAD_SLICE,
                Sandwich.eState.SANDWICH,
                Sandwich.eState.COCKTAIL_PICKS,
                Sandwich.eState.SLICING,
                Sandwich.eState.SLICING,
            ],
            states
        );
    }

    sealed class HandPart : SnapToAnchorAssembleController
    {
        public void Begin(float y) => OnTouchBegan(new Vector3(0, y));

        public void Move(float y) => OnTouchMoved(new Vector3(0, y));
    }

    [Fact]
    public void A_part_goes_only_home_and_snaps_in()
    {
        var part = new SceneObject("Pick").Add<HandPart>();
        part.m_MoveType = AssembleController.eMoveType.DRAG;
        part.m_DragSnapThreshold = 10;
        (part.m_TopLayerSeparatedAnchor, part.m_TopLayerAssembledAnchor) = (Place(0, 100).Owner, Place(0, 0).Owner);
        part.Transform.Position = new Vector3(0, 100);
        kitchen.Host.Frames(1);
        part.Begin(0);
        part.Move(5);
        // Home is below, at 0, so a move up is refused.
        Assert.Equal(100, part.Transform.Position.Y);
        part.Move(-40);
        // The way is measured from the last touch, even a refused one: from 5 to -40 is 45 down,
        // and 100 - 45 = 55.
        Assert.Equal(55, part.Transform.Position.Y, 0.01f);
        // Another 50 down leads to 5, inside the snap distance of 10, so the part goes on to 0 by
        // itself.
        part.Move(-90);
        kitchen.Host.Frames(10);
        Assert.True(part.IsAssembled);
        Assert.Equal(0, part.Transform.Position.Y);
    }
}
