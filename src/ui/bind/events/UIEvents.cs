/*
 * Raises an event by calling its handlers one after another, with one class for each number of
 * arguments. The classes differ in delegate and pool; the list, Add, Remove and Clear come from
 * UIEventList. Invoke starts a Pass over the living list and calls each handler it yields, so
 * handlers may subscribe, unsubscribe or raise the same event again meanwhile.
 */
using QaviFramework;

namespace QaviBind;

/// <summary>Events of a screen with up to five arguments; handlers run in the order of their subscriptions.</summary>
public sealed class UIEventP0 : UIEventList<UIEventHandleP0, UIEventDelegate>, IUIEventInvoke
{
    public UIEventP0()
    {
    }

    public UIEventP0(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP0> Pool => PublicUIEventP0.HandlerPool;

    public void Invoke()
    {
        // Pass is a struct that MoveNext advances, so the loop must work on this one local; a copy
        // would yield the same handler again. Each Invoke has its own, which keeps nested calls
        // apart.
        Pass pass = Begin();
        while (pass.MoveNext())
        {
            // Stands inside the loop so that a failing handler does not stop the rest: if the
            // second of three throws, the third still runs.
            try
            {
                pass.Handler();
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}

public sealed class UIEventP1<P1> : UIEventList<UIEventHandleP1<P1>, UIEventDelegate<P1>>, IUIEventInvoke<P1>
{
    public UIEventP1()
    {
    }

    public UIEventP1(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP1<P1>> Pool => PublicUIEventP1<P1>.HandlerPool;

    public void Invoke(P1 p1)
    {
        Pass pass = Begin();
        while (pass.MoveNext())
        {
            try
            {
                // Handler is set here, since MoveNext steps over subscriptions whose delegate is
                // null.
                pass.Handler(p1);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}

public sealed class UIEventP2<P1, P2> : UIEventList<UIEventHandleP2<P1, P2>, UIEventDelegate<P1, P2>>, IUIEventInvoke<P1, P2>
{
    public UIEventP2()
    {
    }

    public UIEventP2(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP2<P1, P2>> Pool => PublicUIEventP2<P1, P2>.HandlerPool;

    public void Invoke(P1 p1, P2 p2)
    {
        Pass pass = Begin();
        // With handlers A and B, a handler C added by A runs in this pass; added by B it waits for
        // the next, because the step to B already found nothing behind it.
        while (pass.MoveNext())
        {
            try
            {
                pass.Handler(p1, p2);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}

public sealed class UIEventP3<P1, P2, P3> : UIEventList<UIEventHandleP3<P1, P2, P3>, UIEventDelegate<P1, P2, P3>>, IUIEventInvoke<P1, P2, P3>
{
    public UIEventP3()
    {
    }

    public UIEventP3(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP3<P1, P2, P3>> Pool => PublicUIEventP3<P1, P2, P3>.HandlerPool;

    public void Invoke(P1 p1, P2 p2, P3 p3)
    {
        Pass pass = Begin();
        // If 4, 5 and 6 are the subscription numbers and 4 removes 5, the pass searches from the
        // start for the first number above 4 and goes on with 6.
        while (pass.MoveNext())
        {
            try
            {
                pass.Handler(p1, p2, p3);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}

public sealed class UIEventP4<P1, P2, P3, P4> : UIEventList<UIEventHandleP4<P1, P2, P3, P4>, UIEventDelegate<P1, P2, P3, P4>>, IUIEventInvoke<P1, P2, P3, P4>
{
    public UIEventP4()
    {
    }

    public UIEventP4(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP4<P1, P2, P3, P4>> Pool => PublicUIEventP4<P1, P2, P3, P4>.HandlerPool;

    public void Invoke(P1 p1, P2 p2, P3 p3, P4 p4)
    {
        // Without a list, as after Clear, this logs a warning and the loop ends at once; a list
        // emptied by Remove gives no warning.
        Pass pass = Begin();
        while (pass.MoveNext())
        {
            try
            {
                pass.Handler(p1, p2, p3, p4);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}

public sealed class UIEventP5<P1, P2, P3, P4, P5> : UIEventList<UIEventHandleP5<P1, P2, P3, P4, P5>, UIEventDelegate<P1, P2, P3, P4, P5>>, IUIEventInvoke<P1, P2, P3, P4, P5>
{
    public UIEventP5()
    {
    }

    public UIEventP5(string name) : base(name)
    {
    }

    private protected override QaviFramework.ObjectPool<UIEventHandleP5<P1, P2, P3, P4, P5>> Pool => PublicUIEventP5<P1, P2, P3, P4, P5>.HandlerPool;

    public void Invoke(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5)
    {
        Pass pass = Begin();
        // When a handler clears the event, no list is left to search and the pass ends.
        while (pass.MoveNext())
        {
            try
            {
                pass.Handler(p1, p2, p3, p4, p5);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
            }
        }
    }
}
