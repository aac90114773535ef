namespace Corvel.CorvelNetwork
{
    /// <summary>A word to parents about promotions; there are none, so it leads on.</summary>
    public class CustomAdvertisementWarningView : View
    {
        public string m_NextSceneActionKey = "GO_TO_LANDING_PAGE";

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            FlowManager.Instance.TriggerAction(m_NextSceneActionKey);
        }
    }
}
