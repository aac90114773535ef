namespace Corvel.QZB
{
    /// <summary>Its picture sinks while it is pressed.</summary>
    public class OffSetUIButton : ActionUIButton
    {
        public Transform? m_Object;
        public Vector3 m_OffSetPosition = new(0, -8);
        Vector3 m_InitialPosition;

        protected override void OnWake()
        {
            base.OnWake();
            if (m_Object == null)
                return;
            m_InitialPosition = m_Object.LocalPosition;
            m_OffSetPosition += m_InitialPosition;
        }

        void PlaceAt(Vector3 position) => m_Object.Live?.LocalPosition = position;

        public override bool OnButtonDown()
        {
            if (!base.OnButtonDown())
                return false;
            PlaceAt(m_OffSetPosition);
            return true;
        }

        public override void OnButtonUp()
        {
            PlaceAt(m_InitialPosition);
            base.OnButtonUp();
        }

        public override void OnButtonCancel()
        {
            PlaceAt(m_InitialPosition);
            base.OnButtonCancel();
        }

        public override void OnButtonFire()
        {
            base.OnButtonFire();
            PlaceAt(m_InitialPosition);
        }
    }

    /// <summary>Starts the recipe that it names.</summary>
    public class RecipeUIButtonActivation : UIButton
    {
        public override void OnButtonFire()
        {
            base.OnButtonFire();
            if (!string.IsNullOrEmpty(ActionKey))
                RecipeManager.Instance.LoadRecipe(ActionKey);
        }
    }

    public class RecipeButton : UIButton
    {
        public string m_RecipeName = "";
        public string RecipeName => m_RecipeName;
    }

    /// <summary>Leads to the question whether to leave.</summary>
    public class HomeButton : OffSetUIButton
    {
        public const string OpenQuitPopupKey = "GO_TO_QUIT_POPUP";

        public override void OnButtonFire()
        {
            base.OnButtonFire();
            FlowManager.Instance.TriggerAction(OpenQuitPopupKey);
        }
    }
}

namespace Corvel.Extensions
{
    public static class PolygonCollider2DExtensions
    {
        /// <summary>Whether a corner of one lies in the other. Two crossed bars do not count.</summary>
        public static bool IsCollidingWithPolygon(this FlatPolygon poly1, FlatPolygon poly2) =>
            poly1.IsInsidePolygon(poly2) || poly2.IsInsidePolygon(poly1);

        public static bool IsInsidePolygon(this FlatPolygon poly1, FlatPolygon poly2)
        {
            for (int path = 0; path < poly1.PathCount; path++)
                foreach (var point in poly1.GetPath(path))
                    if (poly2.Contains(poly1.Transform.ToWorld(new Vector3(point.X, point.Y))))
                        return true;
            return false;
        }

        public static float GetPolygonTotalHeight(this FlatPolygon poly) =>
            poly.GetPath(0) is { Length: > 0 } points ? points.Max(p => p.Y) - points.Min(p => p.Y) : 0;

        public static float GetPolygonTotalWidth(this FlatPolygon poly) =>
            poly.GetPath(0) is { Length: > 0 } points ? points.Max(p => p.X) - points.Min(p => p.X) : 0;
    }
}
