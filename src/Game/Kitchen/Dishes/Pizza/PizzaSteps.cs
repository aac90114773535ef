/*
 * Steps that do nothing themselves but hold their places in the step list of Pizza, which also
 * checks for the garnish step.
 */
using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts
{
    [Authored]
    public class PizzaCompleteStep : IStep
    {
        public void OnBegin() { }

        public void OnEnd() { }
    }
}

namespace Corvel
{
    [Authored]
    public class PizzaGrateCheeseStep : IStep
    {
        public void OnBegin() { }

        public void OnEnd() { }
    }

    [Authored]
    public class PizzaGarnishStep : IStep
    {
        public void OnBegin() { }

        public void OnEnd() { }
    }
}
