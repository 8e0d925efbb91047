/*
 * Common course of the steps that start a lesson found in the scene. Execute listens for
 * TutorialStepStart, lets Prepare set the lesson up, then calls OnEnter; OnStepStart finishes the
 * step when the controller that started is a TLesson. Undo calls OnExit on the lesson.
 */
using cfg;
using Tovan.Core;
using Tovan.Engine;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Begins a lesson of the valley, and goes on when it runs.</summary>
public abstract class GBStartLevel<TLesson>(GuideBehaviorInfo row) : GuideBehavior(row) where TLesson : class, ITutorialStepController
{
    /// <summary>
    /// Searched for at each read, among inactive objects too; null when the scene has none.
    /// </summary>
    protected static TLesson? Lesson => SceneObject.FindComponent<TLesson>(includeInactive: true);

    public override void Execute()
    {
        base.Execute();
        if (Lesson is not { } lesson)
        {
            GoWithout(typeof(TLesson).Name);
            return;
        }

        // Comes before OnEnter, so that a start reported during that call is heard.
        Run.Listen<TutorialStepStart>(OnStepStart);
        Prepare(lesson);
        lesson.OnEnter();
    }

    public override void Undo()
    {
        base.Undo();
        Lesson?.OnExit();
    }

    protected virtual void Prepare(TLesson lesson)
    {
    }

    private void OnStepStart(TutorialStepStart started)
    {
        if (started.StepController is TLesson)
        {
            Finish();
        }
    }
}
