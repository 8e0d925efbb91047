namespace Tovan.Engine.Motion;

/// <summary>The clips of one kind of screen or widget, shared by all its animators.</summary>
public sealed class AnimationSheet : DataAsset
{
    /// <summary>The first one plays when the animator's object is switched on.</summary>
    public List<AnimationClip> Clips { get; set; } = [];

    public AnimationClip? Find(string name)
    {
        // SPEED: a handful of clips; no delegate, since parameters may be set in every frame.
        foreach (AnimationClip clip in Clips)
        {
            if (clip.Name == name)
            {
                return clip;
            }
        }

        return null;
    }
}
