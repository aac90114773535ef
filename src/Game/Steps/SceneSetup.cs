namespace Corvel.QZB
{
    /// <summary>One arrangement of a step's scene; the step picks it by its place in the list.</summary>
    public class SceneSetup : Component
    {
        public SceneObject? m_Background;

        /// <summary>Here stands, small, what was made before and is not needed now.</summary>
        public Transform? m_WaitingPlace;

        protected override void OnEnabled() => EnableBackground(true);

        protected override void OnDisabled() => EnableBackground(false);

        public virtual void EnableBackground(bool enabled) => m_Background.Live?.Active = enabled;
    }
}
