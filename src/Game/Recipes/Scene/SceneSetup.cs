namespace Corvel.QZB
{
    /// <summary>One arrangement of a step's scene; the step picks it by its place in the list.</summary>
    public class SceneSetup : Component
    {
        public SceneObject? m_Background;

        protected override void OnEnabled() => EnableBackground(true);

        protected override void OnDisabled() => EnableBackground(false);

        public virtual void EnableBackground(bool enabled) => m_Background.Live?.Active = enabled;
    }

    public class ApplianceSelectionSceneSetup : SceneSetup
    {
        public Transform? m_ApplianceAnchor;
        public Transform? ApplianceAnchor => m_ApplianceAnchor;
    }

    public class SlicingSceneSetup : SceneSetup
    {
        public Transform? m_DessertAnchor;
        public Transform? DessertAnchor => m_DessertAnchor;
    }

    public class AssembleSceneSetup : SceneSetup
    {
        public Transform? m_DessertAnchor;
    }

    public class AddIngredientsSceneSetup : SceneSetup
    {
        public Transform? m_BowlAnchor;
        public bool m_SlideBowlInOut = true;
        public List<Transform> m_IngredientAnchors = [];
        public List<Transform> IngredientAnchors => m_IngredientAnchors;
    }

    public class MixingSceneSetup : SceneSetup
    {
        public Transform? m_BowlAnchor;
        public Transform? m_MixToolStartAnchor;
        public Transform? m_MixToolFadeAnchor;
        public bool m_MoveBowlIntoScene = true;
    }

    public class AddOneToManyAnchorsSceneSetup : SceneSetup
    {
        public SceneObject? m_MuffinCupsStartLocation;
        public SceneObject? m_MuffPlateLocation;
    }

    public class AddToAnchorsSceneSetup : SceneSetup
    {
        public SceneObject? m_AnchorContainerAnchor;
    }

    public class RevealingSceneSetup : SceneSetup
    {
        public Transform? m_ToolAnchor;
        public Transform? m_ApplianceButtonsAnchor;
        public Transform? m_RecipeItemAnchor;
    }

    public class IcingSceneSetup : RevealingSceneSetup;

    public class DippingSceneSetup : SceneSetup
    {
        public Transform? m_DessertAnchor;
        public Transform? m_BowlAnchor;
        public Transform? m_ApplianceAnchor;
        public bool m_MoveBowlIntoScene = true;
    }

    public class DipAndRevealSceneSetup : SceneSetup
    {
        /// <summary>The tool rests at one place while it has to be dipped, at another while it spreads; place and angle count.</summary>
        public Transform? m_DessertAnchor;
        public Transform? m_BowlAnchor;
        public Transform? m_ToolOffscreenAnchor;
        public Transform? m_ToolDipAnchor;
        public Transform? m_ToolRevealAnchor;
        public bool m_MoveBowlIntoScene = true;

        [Authored]
        bool _isBowlFromLeft = true;

        [Authored]
        bool _isDessertFromLeft;
        public bool IsBowlFromLeft => _isBowlFromLeft;
        public bool IsDessertFromLeft => _isDessertFromLeft;
    }

    public class SprinklesSceneSetup : SceneSetup
    {
        public Transform? m_DessertAnchor;
        public float m_OverrideAnchorScale = 1;

        /// <summary>Brushes grow with the dish.</summary>
        public float InitScale =>
            m_DessertAnchor == null ? 1
            : m_OverrideAnchorScale != 1 ? m_OverrideAnchorScale
            : m_DessertAnchor.LocalScale.X;
    }

    public class IngredientCuttingSceneSetup : SceneSetup
    {
        public RecipeItem? m_CuttingBoard;
        public Transform? m_BowlAnchor;
        public Transform? m_CuttingBoardAnchor;
        public Transform? m_ToolAnchor;
        public Transform? m_IngredientAnchor;
    }

    public class BlendSceneSetup : SceneSetup
    {
        public Transform? m_BowlAnchor;
        public bool m_MoveBlenderBaseFromLeftSide = true;
        public Transform? BowlAnchor => m_BowlAnchor;
        public bool MoveBlenderBaseFromLeftSide => m_MoveBlenderBaseFromLeftSide;
    }

    public class BowlTransferSceneSetup : SceneSetup
    {
        public Transform? m_BowlFromAnchor;
        public Transform? m_BowlToAnchor;
    }

    /// <summary>Where the thing with the pieces stands, and where they go.</summary>
    public class SushiDragToAnchorSceneSetup : SceneSetup
    {
        [Authored]
        SceneObject? _dragObjectAnchor;

        [Authored]
        SceneObject? _dragReceiver;
        public SceneObject? DragObjectAnchor => _dragObjectAnchor;
        public SceneObject? DragReceiver => _dragReceiver;
    }

    public class DragToAnchorSceneSetup : SushiDragToAnchorSceneSetup
    {
        [Authored]
        bool _showAllHints;

        [Authored]
        bool _sequentialDrag;

        /// <summary>All places are open at once.</summary>
        public bool ShowAllHints => _showAllHints;

        /// <summary>Only one piece can be taken at a time.</summary>
        public bool SequentialDrag => _sequentialDrag;
    }

    public class DragToAnchorsSceneSetup : SceneSetup
    {
        public SceneObject? m_ToAnchor;
        public List<SceneObject> m_FromAnchors = [];
        public SceneObject? ToAnchor => m_ToAnchor;
        public List<SceneObject> FromAnchors => m_FromAnchors;
    }
}

namespace Corvel
{
    public class FlattenDoughSceneSetup : QZB.SceneSetup
    {
        [Authored]
        public Transform? RollingPinAnchor { get; private set; }

        [Authored]
        public Transform? DoughAnchor { get; private set; }
    }

    public class CheeseGratingSceneSetup : QZB.SceneSetup
    {
        [Authored]
        Transform? _bowlAnchor;

        [Authored]
        Transform? _cheeseGraterAnchor;
        public Transform? BowlAnchor => _bowlAnchor;
        public Transform? CheeseGraterAnchor => _cheeseGraterAnchor;
    }

    public class PreparationSceneSetup : QZB.SceneSetup
    {
        [Authored]
        Transform? _dessertAnchor;
        public Transform? DessertAnchor => _dessertAnchor;
    }
}

namespace Corvel.QZB.Steps.WaitForAnimatorEvent
{
    public class WaitForAnimatorEventSceneSetup : SceneSetup
    {
        [Authored]
        Transform? _invokerParent;
        public Transform? InvokerParent => _invokerParent;
    }
}

namespace Corvel.QZB.Steps.Grease
{
    public class GreaseSceneSetup : RevealingSceneSetup
    {
        public Transform? ContainerAnchor;
    }
}

namespace Corvel.QZB.Steps.ApplyTexture
{
    public class ApplyTextureSceneSetup : SceneSetup
    {
        [Authored]
        Transform? _itemAnchor;
        public Transform? ItemAnchor => _itemAnchor;
    }
}
