namespace Corvel.QZB;

/// <summary>What is kneaded belongs to the dish, and only lies in the bowl.</summary>
public class DoughMixingStepView : MixingStepView
{
    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_Bowl?.BowlContentController is not DoughBowlContentController contents || DishOfStep is not { } dough)
            return;
        dough.Owner.Active = true;
        if (dough is IMixingHandler kneaded)
            contents.Mixable = kneaded;
        if (m_Bowl is DoughBowl bowl)
            bowl.AnchorDough(dough.Transform);
    }

    protected override void OnHideCompleted()
    {
        base.OnHideCompleted();
        if (m_Bowl is DoughBowl bowl && bowl.UnanchorDough() is { } dough)
            dough.Owner.Active = false;
    }
}
