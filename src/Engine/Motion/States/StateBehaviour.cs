namespace Corvel.Engine;

/// <summary>Where a layer is: short and full hash of its state, time in passes, and whether it loops. Hash 0 is no state.</summary>
public readonly record struct StateInfo(int Hash, int FullHash, float NormalizedTime, bool Loops, float Length, float Speed)
{
    public bool IsName(string name) => StateGraph.HashOf(name) is var hash && (Hash == hash || FullHash == hash);
}

/// <summary>Runs with a state; one copy per player, kept over visits.</summary>
public abstract class StateBehaviour : DataAsset
{
    /// <summary>When the passage into the state begins.</summary>
    public virtual void OnStateEnter(StatePlayer player, StateInfo info, int layer) { }

    public virtual void OnStateUpdate(StatePlayer player, StateInfo info, int layer) { }

    public virtual void OnStateExit(StatePlayer player, StateInfo info, int layer) { }

    public virtual void OnStateMove(StatePlayer player, StateInfo info, int layer) { }

    public virtual void OnStateIK(StatePlayer player, StateInfo info, int layer) { }

    /// <summary>The state was entered from outside the machine of that full path.</summary>
    public virtual void OnMachineEnter(StatePlayer player, int machineHash) { }

    public virtual void OnMachineExit(StatePlayer player, int machineHash) { }
}
