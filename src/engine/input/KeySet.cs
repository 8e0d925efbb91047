using System.Runtime.CompilerServices;

namespace Tovan.Engine;

/// <summary>A bit for each key.</summary>
[InlineArray(8)]
internal struct KeySet
{
    private ulong _bits;

    public readonly bool Has(Key key) => (this[(int)key >> 6] & (1ul << ((int)key & 63))) != 0;

    public void Add(Key key) => this[(int)key >> 6] |= 1ul << ((int)key & 63);

    public void Remove(Key key) => this[(int)key >> 6] &= ~(1ul << ((int)key & 63));

    public readonly bool HasAny
    {
        get
        {
            ulong all = 0;
            foreach (ulong bits in this)
            {
                all |= bits;
            }

            return all != 0;
        }
    }

    public void KeepOnly(in KeySet other)
    {
        for (int i = 0; i < 8; i++)
        {
            this[i] &= other[i];
        }
    }

    public void AddAll(in KeySet other)
    {
        for (int i = 0; i < 8; i++)
        {
            this[i] |= other[i];
        }
    }
}
