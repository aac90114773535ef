/*
 * Gives the strip's places LunchBoxDraggableItemContainer and its momentum scrolling
 * CustomMomentumScrollBehaviour; the other kinds of scrolling still come from the base class.
 */
using Trays = Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

public class LunchboxDraggableScrollItemController : DraggableScrollItemController
{
    protected override Trays.DraggableItemContainer AddContainer(SceneObject place) => place.Add<LunchBoxDraggableItemContainer>();

    protected override void InitBehaviour()
    {
        if (ScrollBehaviourType == ScrollItemBehaviour.Momentum)
            CurrentScrollBehaviour = new CustomMomentumScrollBehaviour(this);
        else
            base.InitBehaviour();
    }
}
