/*
 * Runs callbacks from a single Update hooked into the player loop, in two separate ways. Calls by
 * one frame go through two lists that swap each frame, and calls by seconds sit in slots that are
 * used again once free. Subscribe adds the hook when the first call comes, and Update takes it out
 * when neither way has anything waiting. All state is static, so all callers share it.
 */
namespace Corvel.Timing;

/// <summary>Calls a frame or some seconds of game time later, without a component. Its hook is in the frame only while something waits.</summary>
public static class DelayCall
{
    /// <summary>
    /// A struct, so reading one from the list gives a copy, and a change counts only once it is
    /// written back.
    /// </summary>
    struct TimeDelayedCall
    {
        static ushort s_nextID;

        public float SecondsRemaining;
        public bool IsComplete;
        public int ID;
        public string Tag;
        string _targetName;
        Action? _callback;

        public TimeDelayedCall(float seconds, Action callback, string tag)
        {
            SecondsRemaining = seconds;
            Tag = tag;
            UpdateID();
            _targetName = "";
            SetCallback(callback);
        }

        public void SetCallback(Action callback)
        {
            _callback = callback;
            // Building this text is left to development builds. It serves the error log, and a
            // callback without a target shows as Static.
            _targetName = App.IsDevelopmentBuild
                ? $"{callback?.Target ?? "Static"}:{callback?.Method.DeclaringType?.Name}:{callback?.Method.Name}()"
                : "[Non-Debug Build]";
        }

        public void UpdateID() => ID = GetNextID();

        public static int GetNextID()
        {
            // The counter wraps from 65535 to 0, and 0 becomes 1.
            if (++s_nextID == 0)
                s_nextID = 1;
            return s_nextID;
        }

        /// <summary>Answers the callback when it is due; the slot is free then.</summary>
        public Action? Tick(float delta, out bool isDue)
        {
            isDue = false;
            if (IsComplete)
                return null;
            SecondsRemaining -= delta;
            // A length of zero or less is due at the first tick. With 0.05 seconds and steps of
            // 0.02, the third tick is the one.
            if (SecondsRemaining > 0)
                return null;
            isDue = true;
            return _callback;
        }

        public void Fail(Exception e)
        {
            Log.Error("Unable to invoke delayed call '" + _targetName + "' as an exception was thrown.");
            Log.Exception(e);
        }

        public void Release()
        {
            // Dropped so that a free slot does not keep the callback's target in memory.
            _callback = null;
            IsComplete = true;
        }
    }

    static bool s_delayedSubscribed;
    static bool s_subscribed;
    static bool s_timedCallsUpdateSubscribed;
    static List<Action> s_delayedInvoke = [];
    static List<Action> s_queuedDelayedInvoke = [];
    static readonly List<TimeDelayedCall> s_timeDelayedCalls = new(5);
    static int s_firstFree; // no slot before it is free

    static void Subscribe()
    {
        if (s_subscribed)
            return;
        s_subscribed = true;
        PlayerLoopHooks.AddSubsystem<FrameLoop.Update>(typeof(DelayCall), Update);
    }

    /// <summary>
    /// Update first moves a queued call to the active list and makes it one Update later. A call
    /// queued before Update in frame 1 therefore runs in frame 2, and one queued after it runs in
    /// frame 3.
    /// </summary>
    public static void ByOneFrame(Action callback)
    {
        s_queuedDelayedInvoke.Add(callback);
        if (s_delayedSubscribed)
            return;
        s_delayedSubscribed = true;
        Subscribe();
    }

    /// <summary>Calls after some seconds. The answer is an id to cancel it by, never 0.</summary>
    public static int BySeconds(float length, Action callback, string tag = "")
    {
        var call = new TimeDelayedCall(length, callback, tag);
        // Steps over busy slots to the first free one, or to the end, where the list grows. With
        // busy, free, busy it stops at slot 1.
        while (s_firstFree < s_timeDelayedCalls.Count && !s_timeDelayedCalls[s_firstFree].IsComplete)
            s_firstFree++;
        if (s_firstFree == s_timeDelayedCalls.Count)
            s_timeDelayedCalls.Add(call);
        else
            s_timeDelayedCalls[s_firstFree] = call;
        s_timedCallsUpdateSubscribed = true;
        Subscribe();
        return call.ID;
    }

    /// <summary>
    /// Answers false when the call was already made or cancelled. A callback can cancel its own
    /// call while it runs, since the slot is released afterwards.
    /// </summary>
    public static bool CancelWithID(int callID)
    {
        for (int i = 0; i < s_timeDelayedCalls.Count; i++)
            if (s_timeDelayedCalls[i] is { IsComplete: false } call && call.ID == callID)
            {
                Release(i, call);
                return true;
            }
        return false;
    }

    /// <summary>
    /// Cancels all waiting calls with this tag and tells whether there were any. A null or empty
    /// tag cancels nothing.
    /// </summary>
    public static bool CancelWithTag(string? tag)
    {
        if (string.IsNullOrEmpty(tag))
            return false;
        bool any = false;
        for (int i = 0; i < s_timeDelayedCalls.Count; i++)
            if (s_timeDelayedCalls[i] is { IsComplete: false } call && call.Tag == tag)
            {
                Release(i, call);
                any = true;
            }
        return any;
    }

    static void Release(int slot, TimeDelayedCall call)
    {
        call.Release();
        s_timeDelayedCalls[slot] = call;
        // Keeps the search start at or before the first free slot: with the start at 4, freeing
        // slot 1 moves it to 1.
        s_firstFree = Math.Min(s_firstFree, slot);
    }

    static void Update()
    {
        if (s_timedCallsUpdateSubscribed)
            UpdateTimedCalls();
        if (s_delayedSubscribed)
            UpdateDelayedCalls();
        // Looked at after the callbacks have run, so a call that one of them asked for keeps the
        // hook in place.
        if (s_timedCallsUpdateSubscribed || s_delayedSubscribed)
            return;
        PlayerLoopHooks.RemoveSubsystem<FrameLoop.Update>(typeof(DelayCall));
        s_subscribed = false;
    }

    static void UpdateTimedCalls()
    {
        bool any = false;
        // Goes by index and reads the count anew, because a callback may add to the list, which
        // would break a foreach.
        for (int i = 0; i < s_timeDelayedCalls.Count; i++)
        {
            var call = s_timeDelayedCalls[i];
            if (call.IsComplete)
                continue;
            any = true;
            var callback = call.Tick(Time.Delta, out bool isDue);
            // Written back before the callback runs, because the callback may cancel this call or
            // put another in its slot, and a later write would undo that.
            s_timeDelayedCalls[i] = call;
            if (!isDue)
                continue;
            try
            {
                callback!();
            }
            catch (Exception e)
            {
                // A failing callback is logged, and the loop goes on to free its slot and tick the
                // others.
                call.Fail(e);
            }
            if (s_timeDelayedCalls[i].ID == call.ID)
                Release(i, call); // else it cancelled itself and a new call has the slot
        }
        // A pass that found nothing waiting ran no callback either, so no new call can be missed
        // here.
        if (!any)
            s_timedCallsUpdateSubscribed = false;
    }

    static void UpdateDelayedCalls()
    {
        if (s_delayedInvoke.Count > 0)
            InvokeCallback(s_delayedInvoke);
        // Emptied before the swap, so the list that becomes the new queue holds no calls already
        // made.
        s_delayedInvoke.Clear();
        (s_delayedInvoke, s_queuedDelayedInvoke) = (s_queuedDelayedInvoke, s_delayedInvoke);
        if (s_delayedInvoke.Count == 0)
            s_delayedSubscribed = false;
    }

    /// <summary>Makes the calls of one moment, up to the first that fails.</summary>
    static void InvokeCallback(List<Action> batch)
    {
        try
        {
            // Calls that these callbacks queue go to the other list, so they wait for the next
            // Update and do not lengthen this loop.
            for (int i = 0; i < batch.Count; i++)
                batch[i]();
        }
        catch (DestroyedObjectException)
        {
            var method = batch[^1].Method;
            if (method.DeclaringType is { } type)
                Log.Error(
                    $"The object assigned to the callback '{type.Name}:{method.Name}' Delayed call has been destroyed. Make sure you cancel any requests that you don't need before cleaning up."
                );
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
