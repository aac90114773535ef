/*
 * Keeps two command stacks: one loads override assets, the other applies them to the animator.
 * Push starts a load, and once it and those asked for before it are done, the subclass's Bind
 * executes a binding command. Pop reverts the newest load, whose Reverted event in turn reverts
 * its binding.
 */
using Corvel.Patterns.Commands;

namespace Corvel.Animations.Overrides;

/// <summary>A pile of overrides: the newest counts, and taking it off brings back what was below.</summary>
public abstract class AnimatorOverrides<TAsset> : Component
    where TAsset : class
{
    [Authored]
    StatePlayer? _animator;

    readonly CommandInvoker _addressableCommands = new();
    readonly List<LoadAssetReferenceCommand<TAsset>> _coming = []; // as they were asked for: none is put on before those below it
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
        // Queued before Execute, because a load that finishes at once would otherwise not be found
        // by OnOverrideAssetLoaded.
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
        // If A and then B are pushed and B loads first, B waits; when A is done, both go on in
        // that order.
        while (_coming is [{ IsDone: true } next, ..])
        {
            _coming.RemoveAt(0);
            PutOn(next);
        }
    }

    void PutOn(LoadAssetReferenceCommand<TAsset> command)
    {
        // A missing asset or a refused Bind leaves IsPutOn false, so unloading reverts no binding.
        if (command.AssetReference.Asset is not TAsset asset || !Bind(asset))
            return;
        command.IsPutOn = true;
        if (!ReferenceEquals(_boundReference, command.AssetReference))
            _boundReference?.Release();
        _boundReference = command.AssetReference;
    }

    public void OnOverrideAssetUnloaded(LoadAssetReferenceCommand<TAsset> command)
    {
        ArgumentNullException.ThrowIfNull(command);
        // A command taken off while still loading must leave the queue, or it would be put on
        // later.
        _coming.Remove(command);
        if (!command.IsPutOn)
            return;
        command.IsPutOn = false;
        // The newest binding is the right one as long as loads are reverted newest first.
        BindingCommands.RevertPrevious();
    }
}
