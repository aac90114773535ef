namespace Corvel.CorvelNetwork
{
    /// <summary>The button that leads to other games. Without a campaign there is nothing behind it, and no button.</summary>
    public sealed class CorvelNetworkHubButtonManager : SingletonComponent<CorvelNetworkHubButtonManager>
    {
        public void ShowHubButton(string location, SceneObject? parent = null) { }

        public void RemoveCorvelNetworkHubButton(bool clearCache) { }

        public void ReloadConfiguration() { }
    }

    /// <summary>Makes room beside the hub button.</summary>
    public class CorvelNetworkLayoutResponse : Component
    {
        public void Show() { }
    }

    public static class CrossPromoDrawer
    {
        const string GameLoopsKey = "CrossPromoGameLoopsCount";

        public static void GameLoopCompleted() =>
            Saving.SaveManager.Instance.Save(GameLoopsKey, Saving.SaveManager.Instance.Load(GameLoopsKey, 0) + 1);
    }
}
