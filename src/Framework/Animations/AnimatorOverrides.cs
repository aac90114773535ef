using Corvel.Patterns.Commands;

namespace Corvel.Animations.Overrides
{
    using Corvel.Commands;

    /// <summary>Clips of a controller and what plays in their place.</summary>
    public sealed class AnimationClipBindingList : List<KeyValuePair<Clip, Clip?>>
    {
        public AnimationClipBindingList() { }

        public AnimationClipBindingList(int capacity)
            : base(capacity) { }

        public Clip? GetValue(Clip key)
        {
            ArgumentNullException.ThrowIfNull(key);
            return this.FirstOrDefault(p => ReferenceEquals(p.Key, key)).Value;
        }
    }

    [Authored]
    public sealed class AnimatorClipOverridesAssetReference : AssetKey
    {
        public AnimatorClipOverridesAssetReference() { }

        public AnimatorClipOverridesAssetReference(string guid)
            : base(guid) { }
    }

    [Authored]
    public sealed class RuntimeAnimatorControllerReference : AssetKey
    {
        public RuntimeAnimatorControllerReference() { }

        public RuntimeAnimatorControllerReference(string guid)
            : base(guid) { }
    }

    public sealed class SetAnimationClipBindingsCommand(OverrideGraph receiver, AnimationClipBindingList value)
        : SetValueCommand<OverrideGraph, AnimationClipBindingList>(receiver, value)
    {
        protected override AnimationClipBindingList GetValue(OverrideGraph receiver)
        {
            ArgumentNullException.ThrowIfNull(receiver);
            var now = new AnimationClipBindingList(receiver.Count);
            receiver.GetOverrides(now);
            return now;
        }

        protected override void SetValue(OverrideGraph receiver, AnimationClipBindingList value) =>
            (receiver ?? throw new ArgumentNullException(nameof(receiver))).SetOverrides(value);
    }

    /// <summary>A pile of overrides: the newest counts, and taking it off brings back what was below.</summary>
    public abstract class AnimatorOverrides<TAsset> : Component
        where TAsset : class
    {
        [Authored]
        StatePlayer? _animator;

        readonly CommandInvoker _addressableCommands = new();
        readonly List<LoadAssetReferenceCommand<TAsset>> _coming = []; // as they were asked for: none is put on before those below it
        readonly HashSet<ICommand> _bound = []; // those whose asset was there
        protected readonly ICommandInvoker BindingCommands = new CommandInvoker();
        AssetKey? _boundReference;

        public StatePlayer? Animator
        {
            get => _animator;
            set => _animator = value;
        }

        protected void Push(AssetKey reference)
        {
            ArgumentNullException.ThrowIfNull(reference);
            var command = new LoadAssetReferenceCommand<TAsset>(reference);
            command.Executed += OnOverrideAssetLoaded;
            command.Reverted += OnOverrideAssetUnloaded;
            _coming.Add(command);
            _addressableCommands.Execute(command);
        }

        protected AssetKey? Pop() =>
            _addressableCommands.HasPrevious && _addressableCommands.RevertPrevious() is LoadAssetReferenceCommand<TAsset> command
                ? command.AssetReference
                : null;

        public void Clear()
        {
            while (_addressableCommands.HasPrevious)
                _addressableCommands.RevertPrevious();
        }

        protected abstract bool Bind(TAsset asset);

        public void OnOverrideAssetLoaded(LoadAssetReferenceCommand<TAsset> command)
        {
            ArgumentNullException.ThrowIfNull(command);
            while (_coming is [{ IsDone: true } next, ..])
            {
                _coming.RemoveAt(0);
                PutOn(next);
            }
        }

        void PutOn(LoadAssetReferenceCommand<TAsset> command)
        {
            if (command.AssetReference.Asset is not TAsset asset || !Bind(asset))
                return;
            _bound.Add(command);
            if (!ReferenceEquals(_boundReference, command.AssetReference))
                _boundReference?.Release();
            _boundReference = command.AssetReference;
        }

        public void OnOverrideAssetUnloaded(LoadAssetReferenceCommand<TAsset> command)
        {
            ArgumentNullException.ThrowIfNull(command);
            _coming.Remove(command);
            if (_bound.Remove(command))
                BindingCommands.RevertPrevious();
        }
    }

    public sealed class AnimatorControllerOverrides : AnimatorOverrides<StateGraph>
    {
        public void PushOverrides(RuntimeAnimatorControllerReference reference) => Push(reference);

        public RuntimeAnimatorControllerReference? PopOverrides() => Pop() as RuntimeAnimatorControllerReference;

        protected override bool Bind(StateGraph asset)
        {
            if (Animator is null)
                return false;
            BindingCommands.Execute(new SetRuntimeAnimatorControllerCommand(Animator, asset));
            return true;
        }
    }
}

namespace Corvel.Commands
{
    public sealed class SetRuntimeAnimatorControllerCommand(StatePlayer receiver, StateGraph value)
        : SetValueCommand<StatePlayer, StateGraph>(receiver, value)
    {
        protected override StateGraph GetValue(StatePlayer receiver) =>
            (receiver ?? throw new ArgumentNullException(nameof(receiver))).Graph!;

        protected override void SetValue(StatePlayer receiver, StateGraph value) =>
            (receiver ?? throw new ArgumentNullException(nameof(receiver))).Graph = value;
    }
}
