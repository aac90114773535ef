using Corvel.Animations.Interpolation;
using Corvel.QZB;

namespace Corvel
{
    /// <summary>A bowl whose content moves while something is poured in.</summary>
    public interface IBowlContentAnimation
    {
        void Initialize(float duration);
        void UpdateContent();
    }
}

namespace Corvel.QZB
{
    /// <summary>A stream of grains while the tool shakes.</summary>
    public class ParticleAnimation : IngredientAnimation
    {
        const string PouringTag = "PouringLiquid";
        public Particles? m_Particles;
        public SoundClip? m_AddAnimationSFXStart;
        public SoundClip? m_AddAnimationSFXLoop;
        public SoundClip? m_AddAnimationSFXEnd;

        [Authored]
        bool _flipScale;

        static Bowl? BowlOfStep =>
            RecipeManager.Instance.GetCurrentRecipeStep()?.RecipeStepBowl() is { Length: > 0 } id
                ? RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(id) as Bowl
                : null;

        public override void StartAnimation() => UpdateToNextState(eAddIngredientState.PREPARE_ADDING);

        public override void StartNextAnimation()
        {
            if (m_CurrentState is eAddIngredientState.PREPARE_ADDING or eAddIngredientState.ADDING)
                UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }

        public override void StopAnimation()
        {
            StopParticles();
            StartNextAnimation();
        }

        void StopParticles()
        {
            if (m_Particles == null)
                return;
            m_Particles.Emitting = false;
            m_Particles.Stop();
        }

        protected override void OnAddAnimationStarted()
        {
            base.OnAddAnimationStarted();
            if (m_Particles == null)
                return;
            if (_flipScale && BowlOfStep is { } bowl && bowl.Transform.Position.X > Transform.Position.X)
                m_Particles.Transform.LocalScale = m_Particles.Transform.LocalScale.WithX(-1);
            m_Particles.Emitting = true;
            m_Particles.Play();
            if (m_AddAnimationSFXLoop != null)
                AudioManager.Instance?.PlayLoopingSFX(
                    PouringTag,
                    m_AddAnimationSFXStart,
                    m_AddAnimationSFXLoop,
                    m_AddAnimationSFXEnd,
                    1,
                    false
                );
        }

        protected override void OnAddAnimationEnded()
        {
            base.OnAddAnimationEnded();
            StopParticles();
            if (m_AddAnimationSFXLoop != null)
                AudioManager.Instance?.StopLoopingSFX(PouringTag, false);
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            if (m_AddAnimationSFXLoop != null && !AudioManager.IsInstanceNull)
                AudioManager.Instance?.RemoveLoopingSFX(PouringTag);
        }

        protected virtual Vector3 GetLowestPointInBowl() =>
            BowlOfStep?.BowlContentController?.CurrentBowlContent?.GetBottomPosition() ?? default;

        /// <summary>Lets grains live until they reach the bottom of the bowl.</summary>
        public virtual void CalculateParticleLifeTime()
        {
            if (m_Particles == null || GetLowestPointInBowl() is var low && low == default)
                return;
            float height = MathF.Abs(m_Particles.Transform.Position.Y - low.Y);
            float pull = m_Particles.Gravity;
            if (pull == 0)
                return;
            float life = MathF.Abs(MathF.Sqrt(MathF.Abs(m_Particles.Speed + 2 * pull * height)) / pull);
            foreach (var particles in m_Particles.GetAllInChildren<Particles>(true))
                particles.Lifetime = life;
        }
    }

    /// <summary>The content of the bowl moves along.</summary>
    public class BowlParticleAnimation : ParticleAnimation
    {
        IBowlContentAnimation? _bowlAnimation;
        protected bool m_AddAnimationIsPlaying;

        protected override void OnWake()
        {
            base.OnWake();
            _bowlAnimation = GetInChildren<IBowlContentAnimation>(true);
            if (_bowlAnimation is null)
                Log.Error("Bowl Animation component not found");
            else
                _bowlAnimation.Initialize(m_IngredientAnimator?[m_AddAnimationName]?.Length ?? 0);
        }

        protected override void OnFrame()
        {
            if (PauseManager.Instance.IsPaused)
                return;
            base.OnFrame();
            if (m_AddAnimationIsPlaying)
                _bowlAnimation?.UpdateContent();
        }

        protected override void OnAddAnimationStarted()
        {
            base.OnAddAnimationStarted();
            m_AddAnimationIsPlaying = true;
        }

        protected override void OnAddAnimationEnded()
        {
            base.OnAddAnimationEnded();
            m_AddAnimationIsPlaying = false;
        }
    }

    /// <summary>A portion with each tap.</summary>
    public class TappableIngredientParticleAnimation : ParticleAnimation
    {
        public enum eTappableIngredientParticleAnimationAction
        {
            AddAnimationEnded,
        }

        static readonly object s_ended = eTappableIngredientParticleAnimationAction.AddAnimationEnded;

        protected bool m_AllTapDone;

        [Authored]
        bool _useParticleDuration;

        [Authored]
        float _particleEffectEndDelay;

        AutoTimer? _particleEffectTimer;

        protected override void OnWake()
        {
            base.OnWake();
            if (!_useParticleDuration || m_Particles == null)
                return;
            _particleEffectTimer = new AutoTimer(m_Particles.Duration + _particleEffectEndDelay);
            _particleEffectTimer.Completed += OnParticleEffectFinished;
        }

        protected override void OnDestroyed()
        {
            _particleEffectTimer?.Dispose();
            base.OnDestroyed();
        }

        public override void OnNotify(ISubject subject, object? argument)
        {
            base.OnNotify(subject, argument);
            if (subject is not TappableIngredientObject || argument is not TappableIngredientObject.eTappableIngredientAction action)
                return;
            UpdateToNextState(eAddIngredientState.ADDING);
            if (_useParticleDuration)
                _particleEffectTimer?.Start();
            m_AllTapDone |= action == TappableIngredientObject.eTappableIngredientAction.AllIngredientTapped;
        }

        protected override void UpdateToNextState(eAddIngredientState nextState)
        {
            bool again = nextState == m_CurrentState && nextState == eAddIngredientState.ADDING;
            base.UpdateToNextState(nextState);
            if (again)
                OnStateChanged(eAddIngredientState.PREPARE_ADDING);
        }

        protected override void OnAnimationClipEnd(string clipName)
        {
            if (_useParticleDuration && clipName != m_BackToIdleAnimationName)
                return;
            m_CurrentAnimationName = "";
            if (clipName == m_AddAnimationName)
                EndPortion();
            else if (clipName == m_BackToIdleAnimationName)
                UpdateToNextState(eAddIngredientState.IDLE);
        }

        void OnParticleEffectFinished(Corvel.Timing.ITimer timer) => EndPortion();

        void EndPortion()
        {
            NotifyObservers(s_ended);
            if (m_AllTapDone)
                UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }
    }

    /// <summary>A coloured stream that is drawn.</summary>
    public class LiquidAnimation : IngredientAnimation
    {
        public Color m_LiquidColor = Color.White;
        public CycleAnimation? m_LiquidCycleAnimation;

        protected override void OnWake()
        {
            base.OnWake();
            if (m_LiquidCycleAnimation == null)
                m_LiquidCycleAnimation = GetInChildren<CycleAnimation>(true);
            if (m_LiquidCycleAnimation != null)
                SetLiquidColor(m_LiquidColor, m_LiquidCycleAnimation.Owner);
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            m_LiquidCycleAnimation = null;
        }

        public virtual void SetLiquidColor(Color color, SceneObject painted)
        {
            foreach (var painter in painted.GetAllInChildren<Renderer>(true))
                if (painter.OwnMaterial is { } material)
                    material.Color = color;
        }

        public override void StartAnimation() => UpdateToNextState(eAddIngredientState.PREPARE_ADDING);

        public override void StartNextAnimation()
        {
            if (m_CurrentState is eAddIngredientState.PREPARE_ADDING or eAddIngredientState.ADDING)
                UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }

        public override void StopAnimation()
        {
            m_LiquidCycleAnimation.Live?.Stop();
            StartNextAnimation();
        }

        protected override void OnAddAnimationStarted()
        {
            base.OnAddAnimationStarted();
            m_LiquidCycleAnimation.Live?.Play();
        }

        protected override void OnAddAnimationEnded()
        {
            base.OnAddAnimationEnded();
            m_LiquidCycleAnimation.Live?.Stop();
        }

        protected override void PlayAnimationClip(string clipName)
        {
            string before = m_CurrentAnimationName;
            bool turnsBack =
                (before, clipName) == (m_InAnimationName, m_BackToIdleAnimationName)
                || (before, clipName) == (m_BackToIdleAnimationName, m_InAnimationName);
            float left = turnsBack && m_IngredientAnimator?[before] is { IsPlaying: true } now ? 1 - now.Share : -1;
            base.PlayAnimationClip(clipName);
            if (left >= 0 && m_CurrentAnimationName == clipName && m_IngredientAnimator?[clipName] is { } clip)
                clip.Share = left;
        }
    }

    /// <summary>A few drops, one by one.</summary>
    public class LiquidDropsAnimation : IngredientAnimation
    {
        protected readonly float MOVE_PIECE_ANIMTIME = 0.5f;
        public Transform? m_DropsContainer;
        public SoundClip[] m_DropsSFX = [];
        public int m_DropNb = 3;
        public float m_DropFrequence = 0.25f;
        public string m_Drops_Prefab_Path = "Prefabs/GameScene/Ingredients/OilDrop";
        protected bool m_IsDropping;
        protected float m_DropTimer;
        protected int m_CurrentDropIndex;
        protected readonly List<SceneObject> m_DropObjects = [];

        protected override void OnWake()
        {
            base.OnWake();
            InitDrops();
        }

        protected virtual void InitDrops()
        {
            if (Assets.ByPath<SceneObject>(m_Drops_Prefab_Path) is not { } template)
                return;
            for (int i = 0; i < m_DropNb; i++)
            {
                var drop = Copy(template, m_DropsContainer == null ? Transform : m_DropsContainer);
                drop.Transform.LocalPosition = default;
                drop.Active = false;
                m_DropObjects.Add(drop);
            }
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            foreach (var drop in m_DropObjects)
                Destroy(drop);
            m_DropObjects.Clear();
        }

        public override void StartAnimation() => UpdateToNextState(eAddIngredientState.PREPARE_ADDING);

        public override void StartNextAnimation()
        {
            if (m_CurrentState is eAddIngredientState.PREPARE_ADDING or eAddIngredientState.ADDING)
                UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }

        public override void StopAnimation()
        {
            m_IsDropping = false;
            StartNextAnimation();
        }

        protected override void OnAddAnimationStarted()
        {
            base.OnAddAnimationStarted();
            m_IsDropping = true;
        }

        protected override void OnFrame()
        {
            base.OnFrame();
            if (!m_IsDropping || PauseManager.Instance.IsPaused)
                return;
            while (m_CurrentDropIndex < m_DropObjects.Count && m_DropTimer >= m_DropFrequence)
            {
                m_DropTimer -= m_DropFrequence;
                MoveDrops(
                    m_DropObjects[m_CurrentDropIndex++],
                    m_Bowl?.BowlContentController?.CurrentBowlContent?.Transform.Position ?? Transform.Position
                );
            }
            m_DropTimer += Time.Delta;
            if (m_CurrentDropIndex < m_DropObjects.Count)
                return;
            m_IsDropping = false;
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }

        protected virtual void MoveDrops(SceneObject drop, Vector3 targetPosition)
        {
            drop.Active = true;
            drop.Transform.Euler = default;
            var fall = InterpolationAnimation.InterpolateObject(
                drop,
                targetPosition.WithX(drop.Transform.Position.X),
                default,
                Transform.LocalScale,
                MOVE_PIECE_ANIMTIME,
                InterpolationEaseInOutType.Quad,
                MoveAnimEnded
            );
            fall.IsLocal = false;
            fall.StartAnimation();
        }

        protected virtual void MoveAnimEnded(SceneObject drop)
        {
            PlayRandom(m_DropsSFX);
            drop.Active = false;
        }
    }
}
