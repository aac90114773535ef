/*
 * Hears of a touch from its component; false from OnTouchBegan refuses the finger.
 */
namespace Corvel.TouchInput;

public interface ITouchable
{
    bool OnTouchBegan(TouchEvent evt);
    void OnTouchEnded(TouchEvent evt);
    void OnTouchMoved(TouchEvent evt);
}
