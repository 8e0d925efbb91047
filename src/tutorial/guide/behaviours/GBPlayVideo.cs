/*
 * Freezes the car and plays the film named in Args1 through the guide manager. If Args2 asks to
 * wait, the callback OnPlayVideoOver finishes the step; otherwise, or without a manager, Execute
 * completes it at once. OnGuideComplete gives the car back before the base class goes on.
 */
using System.Globalization;
using cfg;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Plays a film, once: who begins again has seen it.</summary>
public sealed class GBPlayVideo : GuideBehavior
{
    private readonly bool _waitPlayOver;
    /// <summary>
    /// In seconds, not milliseconds; 5 stands when Args4 cannot be parsed.
    /// </summary>
    private readonly float _maxTime = 5;

    /// <summary>
    /// Cleared by the first Execute and not set again, so a later run of this instance finishes
    /// without the film.
    /// </summary>
    private bool _first = true;

    public GBPlayVideo(GuideBehaviorInfo row) : base(row)
    {
        (VideoName, _waitPlayOver, AutoHide) = (row.Args1, Flag(row.Args2), Flag(row.Args3));
        if (float.TryParse(row.Args4, NumberStyles.Float, CultureInfo.InvariantCulture, out float seconds))
        {
            _maxTime = seconds;
        }
        else
        {
            Kernel.Log.Error("GBPlayVideo _maxTime parse failed");
        }
    }

    public string VideoName { get; }

    public bool AutoHide { get; }

    /// <summary>
    /// Fifteen seconds beyond the film's limit: 20 for the default of 5.
    /// </summary>
    internal override float PatienceSeconds => _maxTime + 15;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    public override void Execute()
    {
        base.Execute();
        if (!_first)
        {
            Finish();
            return;
        }

        _first = false;
        Level?.FreezePlayerCar();
        // Taken before the film starts, so the callback tests the token as it was then.
        CancellationToken ended = Ended;
        Guide?.PlayCG(VideoName, () => OnPlayVideoOver(ended), AutoHide, _maxTime);
        if (!_waitPlayOver || Guide is null)
        {
            OnGuideComplete();
        }
    }

    public override void OnGuideComplete()
    {
        Level?.RecoverPlayerCar();
        base.OnGuideComplete();
    }

    private void OnPlayVideoOver(CancellationToken ended)
    {
        // The guide may have been left, or gone on, while the film ran.
        if (ended.IsCancellationRequested)
        {
            return;
        }

        // A step that does not wait was completed in Execute already; only the manager is still to
        // be told.
        if (_waitPlayOver)
        {
            Finish();
        }

        Guide?.OnCGPlayOver(SelfID);
    }
}
