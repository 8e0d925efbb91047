namespace Tovan.Vantorra.GamingPeripheralSystem.Hall;

/// <summary>One thing that may have to be shown. It says itself when it is over.</summary>
public abstract class HallPopEvent
{
    private HallPopEventControler? _controler;

    /// <summary>What the hall has told it for this time.</summary>
    public string EventParam { get; set; } = "";

    public void Init(HallPopEventControler controler) => _controler = controler;

    public void Excute()
    {
        _controler!.SetIdleState(false);
        OnExcute();
    }

    /// <summary>Once for each run, on every way out.</summary>
    /// <param name="autoNext">The next one may come.</param>
    protected void Complete(bool autoNext)
    {
        _controler!.SetAutoNext(autoNext);
        _controler.SetIdleState(true);
    }

    protected abstract void OnExcute();
}
