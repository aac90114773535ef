namespace Corvel.CorvelNetwork
{
    public static class CrossPromoDrawer
    {
        const string GameLoopsKey = "CrossPromoGameLoopsCount";

        public static void GameLoopCompleted() =>
            Saving.SaveManager.Instance.Save(GameLoopsKey, Saving.SaveManager.Instance.Load(GameLoopsKey, 0) + 1);
    }
}
