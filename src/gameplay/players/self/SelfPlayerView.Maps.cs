using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Minimap;

namespace Tovan.Vantorra.GamePlay;

/// <content>The maps follow the car.</content>
public partial class SelfPlayerView
{
    public override GameTask LoadMinimap(Transform parent)
    {
        MatchMaps.Follow(parent, Uid());
        return GameTask.Completed;
    }
}
