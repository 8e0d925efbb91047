using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.Solo;

/// <summary>Who is out looks at the others, with his place before him.</summary>
public sealed class SelfPlayerView : GamePlay.SelfPlayerView
{
    public override async GameTask OnPlayerOut()
    {
        CancellationToken token = DestroyToken;
        await base.OnPlayerOut();
        await LookOn(token);
    }
}
