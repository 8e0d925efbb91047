/*
 * Checks that landings become assessment levels while the component is enabled.
 */
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Car.Tests;

public sealed class AssessmentManagerTests : FreshWorld
{
    [Fact]
    public void It_puts_landings_into_words_while_it_is_on()
    {
        List<int> levels = [];
        Kernel.Event.AddListener(EventName.SHOW_ASSESSMENT, (level, _) => levels.Add(level));
        AssessmentManager words = new SceneObject("Words").AddComponent<AssessmentManager>();
        AssessmentEvent.Landing(1);
        AssessmentEvent.Landing(0.9f);
        AssessmentEvent.Wreckage();
        AssessmentEvent.Landing(0.5f);
        words.Enabled = false;
        AssessmentEvent.Landing(1);
        // Four calls come while it is enabled and three levels are heard, falling from 3 to 1; the
        // landing after it is disabled adds none.
        Assert.Equal([3, 2, 1], levels);
    }
}
