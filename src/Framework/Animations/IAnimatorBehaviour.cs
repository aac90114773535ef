/*
 * Identifies the sender of an animator event by ID and iteration.
 */
namespace Corvel.Animations;

public interface IAnimatorBehaviour
{
    string ID { get; }
    int Iteration { get; }
}
