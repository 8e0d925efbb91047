/*
 * Gives the manager a FollowEscape step that does nothing when called.
 */
namespace QaviFramework;

public sealed partial class PanelMgr
{
    private void FollowEscape()
    {
    }
}
