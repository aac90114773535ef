namespace Corvel.QZB;

/// <summary>Can be carried: it says what "in" means for it, and what happens then; <see cref="Carrying"/> decides the rest.</summary>
public interface ICarriable : IKnowsWay
{
    Carrying Carrying { get; }

    /// <summary>What follows the finger.</summary>
    Transform Part { get; }

    /// <summary>Whether a finger may take it.</summary>
    bool IsActive { set; }

    /// <summary>What it casts where it stands, and not in the air.</summary>
    Shadow? Shadow => null;

    /// <summary>From a place to where it counts as in: 0 there, endless where nothing would take it.</summary>
    float DistanceToGoal(Vector3 at);

    bool IsInDraggingZone() => DistanceToGoal(Part.Position) <= 0;

    /// <summary>A tap on its goal is enough.</summary>
    bool AwaitsTap => false;

    void OnValidTouchBegan();
    void OnTouchMoved() => Carrying.Follow();
    void OnTouchEnd() => Carrying.LetGo();

    void Tap()
    {
        OnValidTouchBegan();
        OnTouchEnd();
    }

    void OnDraggedInsideZone();
    void OnDraggedOutsideZone();
}
