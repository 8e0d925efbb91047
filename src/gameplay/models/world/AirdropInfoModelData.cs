/*
 * Answers two questions by comparing State with the server's enum, and marks State as a field to
 * listen to.
 */
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A car that falls from the sky.</summary>
public partial class AirdropInfoModelData
{
    public bool IsAvailable() => State == (int)AirdropState.AirdropStateAvailable;

    public bool IsPicked() => State == (int)AirdropState.AirdropStatePickedUp;

    protected override void LogicInit() => MarkFieldListener(State);
}
