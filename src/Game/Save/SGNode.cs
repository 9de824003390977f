using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>Kind of a node's content. The numbers are stored in the save, so they must not change.</summary>
public enum NodeType
{
    Undefined = 0,
    Object = 1,
    String = 10,
    Int = 20,
    Float = 21,
    Long = 22,
    Decimal = 23,
    Bool = 50,
}

/// <summary>A node of a save: either an object with children, or a single value.</summary>
public sealed partial class SGNode : NodeHolder
{
    // The type before reading a child set NodeType to Object. The node still holds a value of this type.
    private NodeType shadowedKind;

    internal SGNode(string key, Database database, SGNode? parent, NodeType nodeType = NodeType.Undefined, long nodeId = SGConstant.defaultNodeId)
    {
        Key = key;
        Database = database;
        Parent = parent;
        NodeType = nodeType;
        NodeId = nodeId;
        // Children that are added to a deleted node count as deleted, too, so that they create no files.
        IsDeleted = parent is { IsDeleted: true };
    }

    public string Key { get; }
    public Database Database { get; }

    /// <summary>The parent node. Null for a top-level node.</summary>
    public SGNode? Parent { get; }

    public SGNode Root => Parent is null ? this : Parent.Root;
    public bool IsRoot => Parent is null;
    public NodeType NodeType { get; private set; }
    public bool IsPrimitive => NodeType != NodeType.Object;

    /// <summary>Id of the record that stores the node's children. 0 if the node has no such record.</summary>
    public long NodeId { get; private set; }

    public bool HasNodeId => NodeId > 0;
    public bool IsDeleted { get; private set; }

    /// <summary>The node's type in the save. <see cref="NodeType"/> can differ, because reading a child sets it to Object in memory only.</summary>
    internal NodeType StoredKind => shadowedKind == NodeType.Undefined ? NodeType : shadowedKind;

    internal override Database Tree => Database;
    private bool IsTentativeObject => !HasNodeId && (shadowedKind != NodeType.Undefined || Parent is { IsTentativeObject: true });
    private NodeHolder Holder => Parent is null ? Database : Parent;

    /// <summary>Deletes the node with all its descendants.</summary>
    public void Delete() => Holder.DeleteChild(Key);

    public override string ToString() => Parent is null ? Key : $"{Parent}/{Key}";

    /// <summary>Marks the node and all descendants as deleted. Loads them first, so that their files are also deleted.</summary>
    internal void DeleteInternal()
    {
        if (IsDeleted) return;
        if (HasNodeId || IsInitialized)
            foreach (var child in Children.Values) child.DeleteInternal();
        IsDeleted = true;
        Database.AddUndoStep(() => IsDeleted = false);
        if (HasNodeId) ReplaceChildren(new(StringComparer.Ordinal));
    }

    private protected override void PrepareForChildren()
    {
        var holdsValue = NodeType is not (NodeType.Undefined or NodeType.Object);
        if (holdsValue) Log.Warning($"\"{this}\" holds a value ({NodeType}), but is used as an object. Writing to a child will delete the value");
        if (holdsValue && !HasNodeId)
        {
            AddUndoStepOfValue();
            shadowedKind = NodeType;
            NodeType = NodeType.Object;
        }
        if (!IsTentativeObject) BecomeObject();
    }

    /// <summary>Turns the node into an object and deletes its value, if any.</summary>
    private void BecomeObject()
    {
        if (NodeType == NodeType.Object && HasNodeId) return;
        AddUndoStepOfValue();
        shadowedKind = NodeType.Undefined;
        if (!HasNodeId)
        {
            // Initialise before setting the id. Otherwise, InitializeIfNot would try to load a record that does not exist yet.
            InitializeIfNot();
            NodeId = Database.IncreaseNodeIdSeq();
            MarkRecordChanged();
        }
        NodeType = NodeType.Object;
        MarkHolderChanged();
    }

    private protected override void LogUninitialized()
    {
        Log.Warning("Chưa initialize, to json sẽ lấy từ disk");
        Log.Info("NodeId: " + NodeId);
        Log.Info("Key: " + Key);
    }

    private protected override JsonElement? LoadRecord() => HasNodeId ? Database.StorageService.LoadNodeDataJson(this) : null;

    private protected override void MarkRecordChanged()
    {
        if (HasNodeId) Database.StorageService.SetNodeChanged(this);
    }

    /// <summary>Marks the missing record as changed, so that it is written again and its loss is reported only once.</summary>
    private protected override void OnRecordMissing() => MarkRecordChanged();
    private protected override void ReadHeader(JsonElement record) => Database.HasLoadedNode = true;

    private protected override void MarkFilled()
    {
        MarkRecordChanged();
        MarkHolderChanged();
    }

    /// <summary>Marks as changed the record that contains this node.</summary>
    private void MarkHolderChanged()
    {
        if (IsDeleted)
        {
            Log.Warning($"\"{this}\" was deleted from the save, so this change is lost. Look up the node again before writing");
            return;
        }
        if (Parent is null)
        {
            Database.StorageService.SetDatabaseChanged(Database);
            return;
        }
        if (!Parent.HasNodeId) Parent.BecomeObject();
        Parent.MarkRecordChanged();
    }
}
