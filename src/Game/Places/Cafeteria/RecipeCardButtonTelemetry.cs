/*
 * Observes the RecipeCardButton it finds on waking for as long as it is enabled; if there is none,
 * it warns and switches itself off.
 */
namespace Corvel.QZB
{
    public class RecipeCardButtonTelemetry : SubjectObserver
    {
        public RecipeCardButton? m_Button;

        protected override void OnWake()
        {
            m_Button = Get<RecipeCardButton>();
            if (m_Button != null)
                return;
            Log.Warning("No RecipeCardButton found.");
            Enabled = false;
        }

        protected override void OnEnabled() => m_Button.Live?.RegisterObserver(this);

        protected override void OnDisabled() => m_Button.Live?.UnregisterObserver(this);
    }
}
