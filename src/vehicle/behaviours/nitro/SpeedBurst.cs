namespace Tovan.Vantorra.Car;

/// <summary>A burst up to a top speed. It can be lengthened while it runs.</summary>
public abstract class SpeedBurst : NitroBurst
{
    public bool IsOn { get; private set; }

    /// <summary>km/h.</summary>
    protected float SpeedMax { get; private set; }

    /// <summary>Lengthens a burst that runs, else starts one like the last.</summary>
    /// <param name="speedMax">km/h.</param>
    /// <param name="n2Time">Seconds.</param>
    public void RefreshTime(float speedMax, float n2Time)
    {
        if (!IsOn)
        {
            StartAgain(speedMax, n2Time);
            return;
        }

        SpeedMax = MathF.Max(SpeedMax, speedMax);
        TimeRemaining = MathF.Max(TimeRemaining, n2Time);
    }

    public void StopN2Acce()
    {
        if (IsOn)
        {
            Finish();
        }
    }

    public override void N2AcceReset()
    {
        SpeedMax = TimeRemaining = 0;
        IsOn = false;
    }

    protected abstract void StartAgain(float speedMax, float n2Time);

    protected void Begin(float speedMax, float n2Time)
    {
        SpeedMax = speedMax;
        TimeRemaining = n2Time;
        IsOn = true;
    }

    protected override void OnPhysicsStep()
    {
        if (IsOn)
        {
            StepBurst();
        }
    }
}
