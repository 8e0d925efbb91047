/*
 * Checks SoundStore by putting in and taking out pieces of random length and comparing what comes
 * out with what went in.
 */
using Tovan.Engine.Sound;

namespace Tovan.Engine.Tests.Sound;

public sealed class SoundStoreTests
{
    /// <summary>A sample that is lost or heard twice is a click.</summary>
    [Fact]
    public void The_sound_card_hears_every_sample_in_its_order_whatever_it_asks_for()
    {
        SoundStore store = new(1_024);
        Random dice = new(1);
        int mixed = 0;
        int heard = 0;
        for (int i = 0; i < 2_000; i++)
        {
            float[] piece = new float[dice.Next(1, 700)];
            if (store.Room >= piece.Length)
            {
                // Samples are numbered from 1, so a lost or repeated one shows. A float holds
                // these whole numbers exactly.
                store.Put(Array.ConvertAll(piece, _ => (float)++mixed));
            }

            float[] asked = new float[dice.Next(1, 700)];
            int there = Math.Min(asked.Length, mixed - heard);
            store.Take(asked);
            // What the store lacks is silence: with 5 samples there and 8 asked for, three zeros
            // follow.
            Assert.Equal([.. Enumerable.Range(heard + 1, there), .. new int[asked.Length - there]], asked.Select(static sample => (int)sample));
            heard += there;
        }

        Assert.True(mixed > 100_000);
    }
}
