/*
 * Runs the game's InitializeGame and reports success or failure; an exception is reported and then
 * rethrown to the caller.
 */
namespace Corvel.Initialization;

/// <summary>The game's own part of start-up.</summary>
public abstract class GameInitializer : ScriptableInitializer
{
    protected abstract void InitializeGame();

    public override void Initialize()
    {
        try
        {
            InitializeGame();
            OnSuccess();
        }
        catch
        {
            OnFailure();
            throw;
        }
    }
}
