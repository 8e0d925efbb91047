namespace Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

public static partial class LRUCacheMgr
{
    /// <summary>Keeps the entries that were used last.</summary>
    public sealed class LRUCacheList<T>(int capacity) where T : class
    {
        private readonly Dictionary<int, LinkedListNode<(int Key, T Value)>> _cache = [];

        // The one used last comes first.
        private readonly LinkedList<(int Key, T Value)> _order = [];

        public int Count => _cache.Count;

        /// <summary>Reading counts as use; <see cref="ContainsKey"/> does not.</summary>
        public T? Get(int key)
        {
            if (!_cache.TryGetValue(key, out LinkedListNode<(int Key, T Value)>? node))
            {
                return null;
            }

            _order.Remove(node);
            _order.AddFirst(node);
            return node.Value.Value;
        }

        public void Put(int key, T value)
        {
            if (_cache.Remove(key, out LinkedListNode<(int Key, T Value)>? old))
            {
                _order.Remove(old);
            }

            _cache[key] = _order.AddFirst((key, value));
            if (_cache.Count > capacity)
            {
                _cache.Remove(_order.Last!.Value.Key);
                _order.RemoveLast();
            }
        }

        public bool ContainsKey(int key) => _cache.ContainsKey(key);

        public List<int> GetKeys() => [.. _cache.Keys];

        public void Clear()
        {
            _cache.Clear();
            _order.Clear();
        }
    }
}
