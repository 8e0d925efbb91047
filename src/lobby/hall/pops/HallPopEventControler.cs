using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall;

/// <summary>What the hall has to show to a player who comes in, one after the other.</summary>
public sealed class HallPopEventControler
{
    private readonly List<HallPopEvent> _popEvents = [];

    private Dictionary<string, string> _immParamDict = [];
    private bool _idle = true;
    private bool _autoNext;
    private bool _isRunning;

    public void AddEvent(HallPopEvent hallPopEvent)
    {
        hallPopEvent.Init(this);
        _popEvents.Add(hallPopEvent);
    }

    /// <summary>For the next walk: a text for each event, by the name of its class.</summary>
    public void SetImmediateParams(Dictionary<string, string> Paramlist) => _immParamDict = Paramlist;

    public void SetIdleState(bool bl) => _idle = bl;

    public void SetAutoNext(bool autoNext) => _autoNext = autoNext;

    /// <summary>A second call while one walk is under way is part of it.</summary>
    public void Run()
    {
        if (!_isRunning)
        {
            Walk().Forget();
        }
    }

    private async GameTask Walk()
    {
        _isRunning = true;
        Dictionary<string, string> given = _immParamDict;
        try
        {
            foreach (HallPopEvent next in _popEvents)
            {
                next.EventParam = given.GetValueOrDefault(next.GetType().Name, "");
                next.Excute();
                await GameTask.Until(() => _idle);
                if (!_autoNext)
                {
                    break;
                }
            }
        }
        finally
        {
            given.Clear();
            _isRunning = false;
            _idle = true;
        }
    }
}
