namespace Corvel.Video
{
    /// <summary>Shows a film; without one it leads on at once.</summary>
    public class VideoView : View
    {
        public const string FLOW_ACTION_ON_CLOSED = "FLOW_ACTION_ON_CLOSED";

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            if (GetParameter(FLOW_ACTION_ON_CLOSED) is string { Length: > 0 } next)
                FlowManager.Instance.TriggerAction(next);
        }
    }
}
