namespace Tovan.Engine;

/// <summary>The phases of a frame in their order. The first four run once for each physics step, none or several times a frame.</summary>
public enum FramePhase
{
    /// <summary>Before the step callbacks; waits for "next physics step" end here.</summary>
    StepBegin,

    /// <summary>After the components' step callbacks: changed nodes go to bodies, wheels and solver run.</summary>
    StepSolve,

    /// <summary>Contact and trigger notices.</summary>
    StepNotices,

    /// <summary>Waits for "end of physics step" end here.</summary>
    StepEnd,

    /// <summary>Before the frame callbacks: input is read, sockets and loads report.</summary>
    FrameBegin,

    /// <summary>After the frame callbacks: awaits and routines go on.</summary>
    Awaits,

    /// <summary>Tweens, animations, timelines.</summary>
    Motion,

    /// <summary>After the components' late callbacks: cameras are final.</summary>
    AfterLate,

    EndOfFrame,

    Layout,

    Draw,

    AfterDraw,
}
