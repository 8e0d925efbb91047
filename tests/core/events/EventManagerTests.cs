/*
 * Pins down how EventManager delivers events by name, by the type of the event value and to
 * listener objects. Listeners append a line to _heard, and the tests compare that list with the
 * exact order expected, so a missing call and a doubled one both show. Invoke reaches delegates,
 * while Trigger reaches objects that implement IEventListener. xUnit builds a new instance for
 * each test, so _bus and _heard start empty every time.
 */
namespace Tovan.Core.Tests;

public sealed class EventManagerTests : FreshWorld
{
    private readonly EventManager _bus = new();
    private readonly List<string> _heard = [];

    /// <summary>
    /// HearInt is added twice but called once per raise, and the raises with no value or with two
    /// reach nobody, because x was fixed to one int. The types outlive the last listener: float is
    /// still refused after RemoveListener, until RemoveEvent frees the name.
    /// </summary>
    [Fact]
    public void The_first_subscription_fixes_the_types_and_others_are_refused()
    {
        _bus.AddListener<int>("x", HearInt);
        Assert.Throws<InvalidCastException>(() => _bus.AddListener<float>("x", value => _heard.Add($"float {value}")));
        _bus.AddListener<int>("x", HearInt);
        _bus.Invoke<int>("x", 3);
        _bus.Invoke("x", (object)4);
        _bus.Invoke("x");
        _bus.Invoke("x", 1, 2);
        Assert.Equal(["int 3", "int 4"], _heard);

        _bus.RemoveListener<int>("x", HearInt);
        _bus.Invoke<int>("x", 5);
        Assert.Equal(2, _heard.Count);
        Assert.Throws<InvalidCastException>(() => _bus.AddListener<float>("x", _ => { }));
        _bus.RemoveEvent("x");
        _bus.AddListener<float>("x", value => _heard.Add($"float {value}"));
    }

    [Fact]
    public void Loose_listeners_take_everything_and_base_classes_take_their_heirs()
    {
        _bus.AddListener("loose", (object? value) => _heard.Add($"loose {value}"));
        _bus.Invoke<bool>("loose", true);
        Assert.Throws<InvalidCastException>(() => _bus.AddListener<int>("loose", HearInt));

        // The name is fixed to ArgumentException here, and a listener for its base class Exception
        // still fits. Null counts as fitting too and reaches both, which gives "none" and "base".
        _bus.AddListener<ArgumentException>("error", error => _heard.Add(error is null ? "none" : "error"));
        _bus.AddListener<Exception>("error", _ => _heard.Add("base"));
        _bus.Invoke("error", new ArgumentNullException("heir"));
        _bus.Invoke("error", (object?)null);
        Assert.Equal(["loose True", "error", "base", "none", "base"], _heard);
    }

    [Theory]
    [InlineData(1, "参数类型错误，param类型为： ")]
    [InlineData(2, "参数类型错误，param2类型为： ")]
    [InlineData(3, "参数类型错误，param3类型为： ")]
    [InlineData(4, "参数类型错误，param4类型为： ")]
    public void An_argument_of_the_wrong_type_reaches_nobody_and_is_logged(int count, string text)
    {
        // All four share the name n, because each number of arguments keeps its own types. Only
        // the last argument is wrong: count 2 sends 1 and a string to the int, float listener, and
        // the log names System.Single, the type wanted rather than the one given.
        _bus.AddListener<float>("n", _ => _heard.Add("1"));
        _bus.AddListener<int, float>("n", (_, _) => _heard.Add("2"));
        _bus.AddListener<int, int, float>("n", (_, _, _) => _heard.Add("3"));
        _bus.AddListener<int, int, int, float>("n", (_, _, _, _) => _heard.Add("4"));
        using LogLines log = new();
        object last = "text";
        switch (count)
        {
            case 1: _bus.Invoke("n", last); break;
            case 2: _bus.Invoke("n", (object)1, last); break;
            case 3: _bus.Invoke("n", (object)1, (object)1, last); break;
            case 4: _bus.Invoke("n", (object)1, (object)1, (object)1, last); break;
        }

        Assert.Equal([$"事件： n{text}System.Single"], log.Errors);
        Assert.Empty(_heard);
    }

    [Fact]
    public void Nobody_is_skipped_when_listeners_leave_or_join_during_a_raise()
    {
        // Assigned in two steps because the lambda has to name its own delegate to remove it.
        Action once = null!;
        once = () =>
        {
            _heard.Add("once");
            _bus.RemoveListener("x", once);
            _bus.AddListener("x", () => _heard.Add("joined"));
        };
        Action last = () => _heard.Add("last");
        _bus.AddListener("x", once);
        _bus.AddListener("x", () =>
        {
            _heard.Add("second");
            _bus.RemoveListener("x", last);
        });
        _bus.AddListener("x", last);
        // once leaves during its own call and second still gets its turn. last is removed before
        // its turn and stays silent, while joined, added in mid-raise, is called in the same
        // raise.
        _bus.Invoke("x");
        Assert.Equal(["once", "second", "joined"], _heard);
    }

    [Fact]
    public void A_failing_listener_ends_the_raise_and_the_next_raise_starts_afresh()
    {
        bool fails = true;
        _bus.AddListener("x", () => _heard.Add("first"));
        _bus.AddListener("x", () =>
        {
            if (fails)
            {
                throw new InvalidOperationException();
            }
        });
        _bus.AddListener("x", () => _heard.Add("last"));
        // The exception comes out of Invoke, so last is not reached. The next raise begins at the
        // front again, hence "first" twice and "last" once.
        Assert.Throws<InvalidOperationException>(() => _bus.Invoke("x"));
        fails = false;
        _bus.Invoke("x");
        Assert.Equal(["first", "first", "last"], _heard);
    }

    [Fact]
    public void Events_by_type_and_listener_objects_live_apart_from_named_events()
    {
        Action<Bump> hear = bump => _heard.Add($"typed {bump.Force}");
        _bus.AddListener(hear);
        // By type, unlike by name, a delegate added twice is called twice. The listener object a,
        // also added twice, is called once.
        _bus.AddListener(hear);
        Listener a = new("a", _heard);
        Listener b = new("b", _heard);
        _bus.AddListener(a);
        _bus.AddListener(b);
        _bus.AddListener(a);
        // Subscriptions by type and listener objects must survive this.
        _bus.RemoveAll();
        _bus.Invoke(new Bump(1));
        // Listener objects are called newest first, so b comes before a.
        _bus.Trigger(new Bump(2));
        Assert.Equal(["typed 1", "typed 1", "b 2", "a 2"], _heard);

        _heard.Clear();
        // Takes off one of the two copies, so "typed 3" is heard once.
        _bus.RemoveListener(hear);
        _bus.RemoveListener(b);
        _bus.Invoke(new Bump(3));
        _bus.Trigger(new Bump(4));
        _bus.RemoveEvent<Bump>();
        _bus.Invoke(new Bump(5));
        Assert.Equal(["typed 3", "a 4"], _heard);
        Assert.False(_bus.SubscriptionExists(typeof(Bump), b));
    }

    [Fact]
    public void Listener_objects_may_take_each_other_off_the_list_during_a_trigger()
    {
        Listener oldest = new("oldest", _heard);
        Listener newest = new("newest", _heard);
        _bus.AddListener(oldest);
        _bus.AddListener(new Listener("old", _heard));
        _bus.AddListener(new Listener("cleaner", _heard) { Then = () =>
        {
            _bus.RemoveListener(oldest);
            _bus.RemoveListener(newest);
        } });
        _bus.AddListener(newest);
        // Calls run from newest to oldest. When cleaner, at index 2, removes both ends, old and
        // cleaner move to 0 and 1, so simply stepping down to index 1 would call cleaner again.
        // Expected is one call for old and none for oldest.
        _bus.Trigger(new Bump(1));
        Assert.Equal(["newest 1", "cleaner 1", "old 1"], _heard);
    }

    [Fact]
    public void A_raise_to_a_hundred_listeners_allocates_nothing()
    {
        int sum = 0;
        for (int i = 0; i < 100; i++)
        {
            int own = i;
            // Capturing own gives each delegate a different target. Without it the hundred would
            // be equal, and a named event keeps equal delegates once.
            _bus.AddListener<int, float>("busy", (a, _) => sum += a + own - own);
            _bus.AddListener<Bump>(_ => sum += own - own);
        }

        IEventManager bus = _bus;
        GameEvent<int, float> busy = new("busy");
        Assert.Equal(0, Allocations.Of(() => bus.Invoke(busy, 1, 2f)));
        Assert.Equal(0, Allocations.Of(() => _bus.Invoke(new Bump(1))));
        // One raise with a = 1 adds 100, which proves that the listeners ran; the Bump listeners
        // add 0.
        Assert.True(sum >= 100);
    }

    private void HearInt(int value) => _heard.Add($"int {value}");

    /// <summary>
    /// A value type, so boxing it on the way to a listener would show up in the allocation test.
    /// </summary>
    private readonly record struct Bump(int Force);

    private sealed class Listener(string name, List<string> heard) : IEventListener<Bump>
    {
        public Action? Then { get; init; }

        public void On(Bump e)
        {
            // The line is written before Then runs, so _heard shows the call even if Then changes
            // the list.
            heard.Add($"{name} {e.Force}");
            Then?.Invoke();
        }
    }
}
