using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.ExceptionServices;
using System.Text;
using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>Base class of databases and nodes. Loads its children on first use. Thread-safe.</summary>
public abstract class NodeHolder : IEnumerable<SGNode>
{
    // Null until the children are first needed, because most nodes hold a value and never have children.
    private OrderedDictionary<string, SGNode> children = null!;
    private long childKeySeq = SGConstant.defaultChildKeySeq;

    public bool IsInitialized { get; private set; }

    /// <summary>The last key assigned by <see cref="AddChild()"/>.</summary>
    public long ChildKeySeq
    {
        get
        {
            lock (Tree)
            {
                InitializeIfNot();
                return childKeySeq;
            }
        }
    }

    public int ChildCount
    {
        get
        {
            lock (Tree) return Children.Count;
        }
    }

    internal abstract Database Tree { get; }

    /// <summary>The children. Loaded on first use.</summary>
    private protected OrderedDictionary<string, SGNode> Children
    {
        get
        {
            InitializeIfNot();
            return children;
        }
    }

    /// <summary>The child with the given key. A missing child is created.</summary>
    public SGNode this[string key]
    {
        get
        {
            // Invalid keys give null despite the return type: a nullable type would clutter chains such as save["a"]["b"].
            if (!ValidateKey(key)) return null!;
            lock (Tree)
            {
                PrepareForChildren();
                if (Children.TryGetValue(key, out var existing)) return existing;
                var created = new SGNode(key, Tree, this as SGNode);
                children.Add(key, created);
                if (Tree.IsUndoable) Tree.AddUndoStep(created.Delete);
                MarkRecordChanged();
                return created;
            }
        }
    }

    /// <summary>Like the string indexer, but converts the key to a string.</summary>
    public SGNode this[object key] => this[KeyToString(key)!];

    public SGNode AddChild(string key) => this[key];

    /// <summary>Adds a child with the next free number as its key.</summary>
    public SGNode AddChild()
    {
        lock (Tree)
        {
            InitializeIfNot();
            string key;
            do key = (++childKeySeq).ToString(CultureInfo.InvariantCulture);
            while (children.ContainsKey(key));
            return this[key];
        }
    }

    public bool HasChild(string? key)
    {
        if (string.IsNullOrEmpty(key)) return false;
        lock (Tree) return Children.ContainsKey(key);
    }

    public SGNode GetChildAt(int index)
    {
        lock (Tree) return Children.GetAt(index).Value;
    }

    /// <summary>Looks up a child without creating it.</summary>
    public bool TryGetChild(string? key, [NotNullWhen(true)] out SGNode? child)
    {
        child = null;
        if (!ValidateKey(key)) return false;
        lock (Tree) return Children.TryGetValue(key, out child);
    }

    public bool TryGetChild(object? key, [NotNullWhen(true)] out SGNode? child) => TryGetChild(KeyToString(key), out child);

    /// <summary>Looks up a descendant by its path of keys, without creating anything.</summary>
    public bool TryGetChild([NotNullWhen(true)] out SGNode? node, params ReadOnlySpan<object?> keys)
    {
        node = null;
        if (keys.IsEmpty) Log.Error("Child keys cannot empty");
        lock (Tree)
        {
            var holder = this;
            foreach (var key in keys)
            {
                if (!holder.TryGetChild(KeyToString(key), out node)) return false;
                holder = node;
            }
        }
        return node is not null;
    }

    public void DeleteChild(string key)
    {
        if (!ValidateKey(key)) return;
        lock (Tree)
        {
            if (!Children.TryGetValue(key, out var child))
            {
                Log.Info("Has no child with this key to delete: " + key);
                return;
            }
            child.DeleteInternal();
            var index = children.IndexOf(key);
            children.RemoveAt(index);
            MarkRecordChanged();
            Tree.AddUndoStep(() =>
            {
                children.Insert(index, key, child);
                MarkRecordChanged();
            });
        }
    }

    public void DeleteChildAt(int index)
    {
        lock (Tree) DeleteChild(Children.GetAt(index).Key);
    }

    public void DeleteAllChild()
    {
        lock (Tree)
        {
            if (Children.Count == 0) return;
            foreach (var child in children.Values) child.DeleteInternal();
            ReplaceChildren(new(StringComparer.Ordinal));
        }
    }

    /// <summary>Deletes the matching children. Returns how many were deleted.</summary>
    public int DeleteAllChild(Func<SGNode, bool> match)
    {
        lock (Tree)
        {
            if (Children.Count == 0) return 0;
            var childrenByMatch = children.Values.ToLookup(match);
            foreach (var child in childrenByMatch[true]) child.DeleteInternal();
            ReplaceChildren(new(childrenByMatch[false].Select(child => KeyValuePair.Create(child.Key, child)), StringComparer.Ordinal));
            return childrenByMatch[true].Count();
        }
    }

    /// <summary>Enumerates the children, and holds the database lock until the loop ends.</summary>
    public IEnumerator<SGNode> GetEnumerator()
    {
        lock (Tree)
        {
            // A copy, so that the loop may add and delete children.
            foreach (var child in Children.Values.ToList()) yield return child;
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Loads all children in parallel, which is faster than loading each at its first use.</summary>
    public void InitializeAllChild()
    {
        List<SGNode> unloaded;
        lock (Tree) unloaded = Children.Values.Where(c => c is { HasNodeId: true, IsInitialized: false }).ToList();
        InitializeTogether(unloaded);
    }

    /// <summary>Like <see cref="InitializeAllChild"/>, but only for the children from the first to the last index, inclusive.</summary>
    public void InitializeChildRange(int fromIndex, int toIndex)
    {
        List<SGNode> unloaded;
        lock (Tree)
        {
            ArgumentOutOfRangeException.ThrowIfNegative(fromIndex);
            if (toIndex < fromIndex) throw new ArgumentException("FromIndex cannot larger toIndex");
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(toIndex, Children.Count);
            unloaded = children.Values.Skip(fromIndex).Take(toIndex - fromIndex + 1)
                .Where(c => c is { HasNodeId: true, IsInitialized: false }).ToList();
        }
        InitializeTogether(unloaded);
    }

    /// <summary>Loads all descendants level by level. Skips nodes for which <paramref name="except"/> returns true, and their descendants.</summary>
    public void InitializeDescendants(Func<SGNode, bool> except)
    {
        for (List<SGNode> level = [.. this]; level.Count > 0;)
        {
            var read = level.FindAll(node => node.HasNodeId && !except(node));
            InitializeTogether(read);
            level = [.. read.SelectMany(node => node)];
        }
    }

    /// <summary>Returns the record in its stored form: compact JSON with a fixed order of keys.</summary>
    public string ToJson()
    {
        lock (Tree)
        {
            if (!IsInitialized) LogUninitialized();
            return Encoding.UTF8.GetString(ToRecord());
        }
    }

    /// <summary>Loads the children from JSON. If they are already loaded, logs an error and changes nothing.</summary>
    public void FromJson(string json)
    {
        lock (Tree)
        {
            if (IsInitialized)
            {
                Log.Error("Do thời gian có hạn nên tính năng này hiện tại chỉ ở mức dùng để init");
                return;
            }
            FillFrom(json.Length == 0 ? null : JsonElement.Parse(json));
            MarkFilled();
        }
    }

    /// <summary>Loads the children if they are not loaded yet. Accessing a child does this automatically.</summary>
    public void InitializeIfNot()
    {
        lock (Tree)
            if (!IsInitialized) FillFrom(LoadRecord());
    }

    /// <summary>Returns the loaded descendants that have a record of their own. Excluded nodes are skipped with their descendants.</summary>
    internal IEnumerable<SGNode> FindLoadedNodes(Func<SGNode, bool> except)
    {
        if (!IsInitialized) yield break;
        foreach (var child in children.Values)
        {
            if (child is not { HasNodeId: true, IsInitialized: true } || except(child)) continue;
            yield return child;
            foreach (var node in child.FindLoadedNodes(except)) yield return node;
        }
    }

    internal byte[] ToRecord()
    {
        lock (Tree)
        {
            InitializeIfNot();
            var record = new RecordWriter();
            WriteHeader(record);
            record.Member(KeyDefine.childKeySeq, childKeySeq);
            record.Children(children.Values);
            return record.Finish();
        }
    }

    private protected void ReplaceChildren(OrderedDictionary<string, SGNode> replacement)
    {
        var replaced = children;
        children = replacement;
        MarkRecordChanged();
        Tree.AddUndoStep(() =>
        {
            children = replaced;
            MarkRecordChanged();
        });
    }

    /// <summary>Logs that <see cref="ToJson"/> has to load the record first.</summary>
    private protected abstract void LogUninitialized();

    private protected abstract JsonElement? LoadRecord();
    private protected abstract void MarkRecordChanged();
    private protected virtual void MarkFilled() => MarkRecordChanged();

    /// <summary>Called after loading if no record was stored.</summary>
    private protected virtual void OnRecordMissing() { }

    /// <summary>Called before the indexer looks up or creates a child.</summary>
    private protected virtual void PrepareForChildren() { }
    private protected virtual void WriteHeader(RecordWriter record) { }
    private protected virtual void ReadHeader(JsonElement record) { }

    private void FillFrom(JsonElement? stored)
    {
        children = new(StringComparer.Ordinal);
        if (stored is { ValueKind: JsonValueKind.Object } record)
        {
            ReadHeader(record);
            childKeySeq = RecordReader.Long(record, KeyDefine.childKeySeq, SGConstant.defaultChildKeySeq);
            foreach (var (key, entry) in RecordReader.Children(record)) children[key] = RecordReader.Node(key, entry, Tree, this as SGNode);
        }
        else OnRecordMissing();
        IsInitialized = true;
    }

    private void InitializeTogether(List<SGNode> nodes)
    {
        // Worker threads need the tree's lock, so they would deadlock if the caller holds it.
        if (Monitor.IsEntered(Tree))
        {
            foreach (var node in nodes) node.InitializeIfNot();
            return;
        }
        try
        {
            Parallel.ForEach(nodes, node =>
            {
                var record = Tree.StorageService.LoadNodeDataJsonNoLock(node.NodeId);
                lock (Tree)
                    if (!node.IsInitialized) node.FillFrom(record);
            });
        }
        catch (AggregateException error)
        {
            ExceptionDispatchInfo.Throw(error.InnerExceptions[0]);
        }
    }

    private static string? KeyToString(object? key) => Convert.ToString(key, CultureInfo.InvariantCulture);

    private static bool ValidateKey([NotNullWhen(true)] string? key)
    {
        if (!string.IsNullOrEmpty(key)) return true;
        Log.Error("Child key cannot empty");
        return false;
    }
}
