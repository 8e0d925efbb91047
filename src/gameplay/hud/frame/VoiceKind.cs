namespace Tovan.Vantorra.GamePlay;

/// <summary>What something over the road is to the driver. Of two that lie on each other the one further down is seen.</summary>
public enum VoiceKind
{
    /// <summary>Answers that he could give, points that he collects.</summary>
    Aside,

    /// <summary>A stunt was good.</summary>
    Praise,

    /// <summary>For those who are new.</summary>
    Hint,

    /// <summary>Stands until he is back in the circle.</summary>
    Warning,

    /// <summary>What happens to others.</summary>
    News,

    /// <summary>What happens to him.</summary>
    Notice,

    /// <summary>Something to read or to choose from for a while.</summary>
    Board,

    /// <summary>A race begins, ends, is won or lost.</summary>
    Call,

    /// <summary>He has opened it himself: it stands beside the road, and only calls and boards may lie on it.</summary>
    Panel,

    /// <summary>Speed, map, buttons: always there. Words are laid out around them, only marks have to make way.</summary>
    Instrument,
}
