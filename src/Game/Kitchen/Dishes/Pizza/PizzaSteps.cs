using Corvel.QZB.GameEvents;
using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts
{
    [Authored]
    public class PizzaMixStep : IStep, IMixingHandler
    {
        [Authored]
        LumpOfDough? _dough;

        void Show(bool visible, float mixed)
        {
            _dough.Live?.Owner.Active = visible;
            OnMixed(mixed);
        }

        public void OnBegin() => Show(true, 0);

        /// <summary>However little the child has kneaded, the dough is one now.</summary>
        public void OnEnd() => Show(false, 1);

        public float MixedRatio => _dough?.MixedRatio ?? 0;

        public void OnMixed(float ratio) => _dough?.OnMixed(ratio);

        public void Reset() => _dough?.Reset();
    }

    /// <summary>The dough follows the rolling pin. Cookies are rolled the same way.</summary>
    [Authored]
    public class FlattenStep : IStep
    {
        [Authored]
        LumpOfDough? _dough;

        [Authored]
        bool _hideDoughOnEnd = true;

        public LumpOfDough? Dough => _dough;

        public void OnBegin()
        {
            _dough.Live?.Owner.Active = true;
            GameEventDispatcher.AddEventHandler<RollingPinRollEvent>(OnRolled);
            _dough?.BeginFlattening();
        }

        public void OnEnd()
        {
            if (_hideDoughOnEnd && _dough != null)
                _dough.Owner.Active = false;
            GameEventDispatcher.RemoveEventHandler<RollingPinRollEvent>(OnRolled);
        }

        public void Restore() => _dough?.Restore();

        void OnRolled(RollingPinRollEvent roll)
        {
            if (roll.State == RollingPinRollEvent.eState.ReachedLimit)
                _dough?.AdvanceFlatteningStage(roll.YPosition, roll.Direction);
            else if (roll.State == RollingPinRollEvent.eState.Rolling)
                OnRoll(roll.YPosition);
        }

        public void OnRoll(float rollPosition) => _dough?.SetFlatenning(rollPosition);
    }

    [Authored]
    public class PizzaCutStep : IStep
    {
        [Authored]
        ShapedDough? _pizzaDough;

        [Authored]
        ShapedIngredientAnchors? _shapedIngredientAnchors;

        public void OnBegin()
        {
            _pizzaDough?.SetShape(ShapedDough.PizzaShape.Circle);
            if (_shapedIngredientAnchors == null)
                return;
            _shapedIngredientAnchors.CurrentShape = ShapedDough.PizzaShape.Circle;
            _shapedIngredientAnchors.Initialize();
        }

        public void OnEnd() { }
    }

    [Authored]
    public class PizzaSauceSpreadStep : IStep
    {
        [Authored]
        public class ShapeTextures
        {
            public ShapedDough.PizzaShape pizzaShape;
            public Texture? Mask;
            public Texture? Hint;
        }

        static readonly int s_maskTex = Shaders.Property("_MaskTex");
        static readonly int s_mainTex = Shaders.Property("_MainTex");

        [Authored]
        SceneObject? _pizzaSauceParent;

        [Authored]
        ShapedDough? _shapedDough;

        [Authored]
        List<ShapeTextures> _shapeTextures = [];

        [Authored]
        Renderer? _hintRenderer;

        [Authored]
        Renderer? _revealRenderer;

        [Authored]
        Renderer? _autofilllRenderer;

        public void OnBegin()
        {
            _shapedDough?.Show();
            ShowSauce(true);
        }

        public void OnEnd() { }

        public void Remove()
        {
            _shapedDough?.Hide();
            ShowSauce(false);
        }

        void ShowSauce(bool visible) => _pizzaSauceParent.Live?.Active = visible;

        public void ApplyShapeTextures()
        {
            foreach (var look in _shapeTextures)
            {
                if (look.pizzaShape != _shapedDough?.CurrentPizzaShape)
                    continue;
                _hintRenderer?.OwnMaterial?.SetTexture(s_mainTex, look.Hint);
                _revealRenderer?.OwnMaterial?.SetTexture(s_maskTex, look.Mask);
                _autofilllRenderer?.OwnMaterial?.SetTexture(s_maskTex, look.Mask);
            }
        }
    }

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

    /// <summary>The pizza waits above until there is a plate under it.</summary>
    [Authored]
    public class PizzaPlateStep : IStep
    {
        [Authored]
        Transform? _pizzaVisual;

        [Authored]
        float _pizzaTopPosition = 400;

        [Authored]
        float _pizzaFallDuration = 0.5f;

        public void OnBegin() => _pizzaVisual.Live?.LocalPosition = new Vector3(0, _pizzaTopPosition);

        public void OnEnd()
        {
            if (_pizzaVisual != null)
                Tweens.MoveLocally(_pizzaVisual, default, _pizzaFallDuration).Ease(Ease.OutQuad).With(_pizzaVisual);
        }

        public bool IsFalling => _pizzaVisual != null && Tweens.IsTweening(_pizzaVisual);

        public void Restore()
        {
            if (_pizzaVisual == null)
                return;
            Tweens.Kill(_pizzaVisual);
            _pizzaVisual.LocalPosition = default;
        }
    }

    /// <summary>Marks what lies on a pizza.</summary>
    public class PizzaContentController : Component;
}
