using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>The differences between database systems. All of them keep one table of documents.</summary>
public abstract class Database
{
    /// <summary>Creates the database if it is missing and the system allows that.</summary>
    public abstract DbConnection Open();

    /// <summary>Whether a cloud has been saved here. Creates nothing.</summary>
    public abstract bool HasCloud();

    /// <summary>Begins a transaction that excludes all other writers from its first read to its end.</summary>
    public abstract string BeginSql { get; }

    public abstract string JsonColumnType { get; }

    /// <summary>Adds further columns if they are missing; null if there are none.</summary>
    public virtual string? AddColumnsSql => null;

    /// <summary>Returns a parameter with JSON as a value for its column.</summary>
    public abstract string JsonValueSql(string parameter);

    /// <summary>Returns the expression by which a field is compared and sorted. The path becomes part of the SQL, so it must be validated.</summary>
    public abstract string FieldSql(string fieldPath);

    /// <summary>Returns the expression for a value that fields are compared with. The value itself becomes a parameter.</summary>
    public abstract string ValueSql(object? value, Func<object, string> addParameter);

    /// <summary>Whether a comparison for equality distinguishes numbers from strings and booleans.</summary>
    public virtual bool DistinguishesTypes => false;

    /// <summary>Returns the condition that a field has the type of this value. Without it a string could be greater than a number.</summary>
    public abstract string SameTypeSql(string fieldPath, object? value);

    /// <summary>Whether others may have written since the last call.</summary>
    public abstract bool HasChanges(DbConnection connection);

    /// <summary>Called by databases that are notified when others write, so that nobody waits for the next poll.</summary>
    public Action? Changed { get; set; }

    /// <summary>Updates the statistics by which the database chooses an index; null if it needs none.</summary>
    public virtual string? AnalyzeSql => null;

    /// <summary>Notifies other servers of a write, in the same transaction; null if they poll.</summary>
    public virtual string? NotifySql => null;

    /// <summary>If true, the same transaction can be tried again.</summary>
    public abstract bool IsLockConflict(Exception error);

    /// <summary>Whether the error means that the data cannot be read any more.</summary>
    public virtual bool IsDamaged(Exception error) => false;

    /// <summary>Describes an error to an administrator who has to solve it.</summary>
    public virtual string Describe(Exception error) => error.Message;

    /// <summary>Whether an empty database may take the place of a damaged one. Otherwise an administrator has to restore it.</summary>
    public virtual bool CanReplaceDamaged => false;

    /// <summary>Moves a damaged database away, so that <see cref="Open"/> creates a new one.</summary>
    public virtual void ReplaceDamaged() { }
}
